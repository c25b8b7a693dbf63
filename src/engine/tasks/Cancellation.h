#pragma once

#include <functional>
#include <memory>

namespace engine {

struct CancellationState;

// Keeps a callback of a token alive. Dropping it withdraws the callback.
class [[nodiscard]] CancellationRegistration {
public:
    CancellationRegistration() = default;

private:
    friend class CancellationToken;
    std::shared_ptr<std::function<void()>> m_Callback;
};

// Tells a task that its result is no longer wanted. Cheap to copy, and safe to keep after its source has gone.
// A token made without a source is never cancelled.
class CancellationToken {
public:
    CancellationToken() = default;

    bool IsCancelled() const;
    // Throws OperationCancelled.
    void ThrowIfCancelled() const;
    // The callback runs once, when the token is cancelled; inside this call if it already is.
    CancellationRegistration OnCancelled(std::function<void()> callback) const;

private:
    friend class CancellationSource;
    std::shared_ptr<CancellationState> m_State;
};

// Hands out tokens and cancels them all at once. A wait that was given such a token throws inside Cancel().
// A source that is destroyed or replaced cancels too.
class CancellationSource {
public:
    CancellationSource();
    // Also cancelled as soon as `parent` is.
    explicit CancellationSource(const CancellationToken& parent);
    CancellationSource(CancellationSource&&) noexcept = default;
    CancellationSource& operator=(CancellationSource&& other) noexcept;
    ~CancellationSource();

    CancellationToken Token() const;
    bool IsCancelled() const { return Token().IsCancelled(); }

    void Cancel();
    // In seconds of frame time. Of several calls, the first to run out counts.
    void CancelAfter(float seconds);

private:
    std::shared_ptr<CancellationState> m_State;
    CancellationRegistration m_ParentLink;
};

}  // namespace engine
