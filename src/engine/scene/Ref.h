#pragma once

#include <cassert>
#include <concepts>
#include <cstddef>
#include <memory>

namespace engine {

// The base of what a Ref can point to: scenes, their objects and components.
class Mortal {
public:
    Mortal(const Mortal&) = delete;
    Mortal& operator=(const Mortal&) = delete;

    // True from the call that destroys it, although its memory lasts a little longer.
    bool IsDestroyed() const { return !*m_Alive; }

protected:
    Mortal() = default;
    ~Mortal() { MarkDestroyed(); }

    void MarkDestroyed() { *m_Alive = false; }

private:
    template <class T>
    friend class Ref;

    std::shared_ptr<bool> m_Alive = std::make_shared<bool>(true);
};

// A pointer that reads as none from the moment its target is destroyed. It keeps nothing alive.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Target(target), m_Alive(target ? static_cast<const Mortal*>(target)->m_Alive : nullptr) {}
    Ref(T& target) : Ref(&target) {}
    template <std::derived_from<T> Derived>
    Ref(const Ref<Derived>& other) : Ref(other.Get()) {}

    T* Get() const { return m_Alive && *m_Alive ? m_Target : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T& operator*() const {
        assert(Get());
        return *m_Target;
    }
    T* operator->() const { return &**this; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }

private:
    T* m_Target = nullptr;
    std::shared_ptr<const bool> m_Alive;
};

}  // namespace engine
