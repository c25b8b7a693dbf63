#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/tasks/Combine.h"

namespace engine {

// The value of a stream that only says "now".
struct Unit {
    bool operator==(const Unit&) const = default;
};

template <class T>
class Stream;

// One listener, as the source of a stream sees it. Copies stand for the same listener.
// After the stream's end, or the subscription's, it hears nothing. An error that leaves a handler is logged.
template <class T = Unit>
class Observer {
public:
    bool IsListening() const { return m_Link->open; }

    void Next(const T& value) const {
        const auto link = m_Link;
        if (link->open && link->onNext) Guarded("a stream's listener", [&] { link->onNext(value); });
    }

    template <class Failure>
    void Fail(Failure failure) const {
        const std::exception_ptr error = AsExceptionPtr(std::move(failure));
        Close([&](Link& link) { link.onError ? link.onError(error) : Log::Exception(error, "a stream"); });
    }

    void Complete() const {
        Close([](Link& link) {
            if (link.onCompleted) link.onCompleted();
        });
    }

private:
    friend class Stream<T>;

    struct Link {
        std::function<void(const T&)> onNext;
        std::function<void(std::exception_ptr)> onError;
        std::function<void()> onCompleted;
        Subscription work{};
        bool open = true;
    };

    explicit Observer(Link link) : m_Link(std::make_shared<Link>(std::move(link))) {}

    template <class LastWord>
    void Close(LastWord lastWord) const {
        const auto link = m_Link;
        if (!std::exchange(link->open, false)) return;
        Guarded("a stream's listener", [&] { lastWord(*link); });
        link->work.Cancel();
    }

    std::shared_ptr<Link> m_Link;
};

// Values over time, and then an end or an error. Nothing happens before somebody listens, each listener has the work
// done anew, and letting go withdraws it. For one answer that is wanted anyway, use a Task.
template <class T = Unit>
class Stream {
public:
    using Source = std::function<Subscription(Observer<T>)>;
    using OnNext = std::function<void(const T&)>;
    using OnError = std::function<void(std::exception_ptr)>;
    using OnCompleted = std::function<void()>;

    // `source` runs for each listener, and what it answers is ended with the stream. What it throws fails the stream.
    static Stream Create(Source source) { return Stream(std::move(source)); }

    static Stream Just(T value) {
        return Create([value = std::move(value)](Observer<T> observer) {
            observer.Next(value);
            observer.Complete();
            return Subscription();
        });
    }

    template <class Failure>
    static Stream Fail(Failure failure) {
        return Create([error = AsExceptionPtr(std::move(failure))](Observer<T> observer) {
            observer.Fail(error);
            return Subscription();
        });
    }

    // `start` takes a token, which is cancelled when the listener lets go, and answers a task. Its value is the only
    // one.
    template <class Start>
    static Stream FromTask(Start start) {
        return Create([start = std::move(start)](Observer<T> observer) {
            const auto wanted = std::make_shared<CancellationSource>();
            Relay(start(wanted->Token()), std::move(observer));
            return Subscription([wanted] { wanted->Cancel(); });
        });
    }

    // What `convert` throws fails the stream.
    template <class Convert, class Result = std::remove_cvref_t<std::invoke_result_t<Convert, const T&>>>
    Stream<Result> Map(Convert convert) const {
        return Stream<Result>::Create([from = *this, convert = std::move(convert)](Observer<Result> to) {
            const auto onNext = [to, convert](const T& value) {
                try {
                    to.Next(std::invoke(convert, value));
                } catch (...) {
                    to.Fail(std::current_exception());
                }
            };
            return from.Subscribe(
                onNext, [to](std::exception_ptr error) { to.Fail(error); }, [to] { to.Complete(); });
        });
    }

    // `last` runs once for each listener: after it has heard the end or the error, or when it lets go.
    Stream Finally(std::function<void()> last) const {
        return Create([from = *this, last = std::move(last)](Observer<T> to) {
            return Subscription([listening = std::make_shared<Subscription>(from.Subscribe(to)), last] {
                listening->Cancel();
                Guarded("the end of a stream", last);
            });
        });
    }

    // Listen from now until the value has come, the token is cancelled, or nobody holds or awaits the task any more.
    // A stream that ends without a value fails them with InvalidOperationError.
    [[nodiscard]] Task<T> First(CancellationToken token = {}) const {
        return AwaitValue(*this, Which::First, std::move(token)).WhileWanted();
    }
    [[nodiscard]] Task<T> Last(CancellationToken token = {}) const {
        return AwaitValue(*this, Which::Last, std::move(token)).WhileWanted();
    }

    // For as long as the subscription is kept. An error without a handler is logged.
    Subscription Subscribe(OnNext onNext, OnError onError = {}, OnCompleted onCompleted = {}) const {
        const Observer<T> observer({std::move(onNext), std::move(onError), std::move(onCompleted)});
        try {
            // A copy, since a handler that is called at once may destroy this stream.
            Subscription work = Source(m_Source)(observer);
            if (observer.IsListening()) observer.m_Link->work = std::move(work);
        } catch (...) {
            observer.Fail(std::current_exception());
        }
        return Subscription([observer] { observer.Close([](auto&) {}); });
    }

    // Passes everything on.
    Subscription Subscribe(Observer<T> to) const {
        return Subscribe([to](const T& value) { to.Next(value); }, [to](std::exception_ptr error) { to.Fail(error); },
                         [to] { to.Complete(); });
    }

    // For as long as the owner lives.
    void Add(const Owner& owner, OnNext onNext, OnError onError = {}, OnCompleted onCompleted = {}) const {
        if (owner.HasEnded()) return;
        if (onNext) onNext = owner.WhileAlive(std::move(onNext));
        if (onError) onError = owner.WhileAlive(std::move(onError));
        if (onCompleted) onCompleted = owner.WhileAlive(std::move(onCompleted));
        auto keep = owner.WhileAlive([&owner](Subscription listening) { owner.Keep(std::move(listening)); });
        keep(Subscribe(std::move(onNext), std::move(onError), std::move(onCompleted)));
    }

private:
    enum class Which { First, Last };

    explicit Stream(Source source) : m_Source(std::move(source)) {}

    template <class Value>
    static Task<> Relay(Task<Value> task, Observer<T> observer) {
        try {
            if constexpr (std::is_void_v<Value>) {
                co_await task;
                observer.Next(Unit{});
            } else {
                observer.Next(co_await task);
            }
            observer.Complete();
        } catch (...) {
            observer.Fail(std::current_exception());
        }
    }

    static Task<T> AwaitValue(Stream stream, Which which, CancellationToken token) {
        token.ThrowIfCancelled();
        const TaskCompletionSource<> over;
        std::optional<T> value;
        const Subscription listening = stream.Subscribe(
            [&](const T& next) {
                if (!over.IsDone()) value.emplace(next);
                if (which == Which::First) over.SetResult();
            },
            [over](std::exception_ptr error) { over.SetError(error); }, [over] { over.SetResult(); });
        co_await WithCancellation(over.GetTask(), token);
        if (!value) throw InvalidOperationError("The stream has ended without a value");
        co_return *std::move(value);
    }

    Source m_Source;
};

}  // namespace engine
