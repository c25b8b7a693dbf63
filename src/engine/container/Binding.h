#pragma once

#include "engine/container/Lifecycle.h"
#include "engine/container/TypeId.h"

#include <functional>
#include <map>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

class Container;

// One entry of a container: how its object is made, under which types it is found, and by whom.
// Filled through a Binder.
struct Binding {
    enum class Lifetime { Borrowed, Single, Transient };

    TypeId type = nullptr;
    Lifetime lifetime = Lifetime::Single;
    std::function<std::shared_ptr<void>(Container&)> make;
    // For each type under which the object is found, the cast to it.
    std::map<TypeId, void* (*)(void*)> contracts;
    // The same for the interfaces of Lifecycle.h, which only the container asks for.
    std::map<TypeId, void* (*)(void*)> roles;
    // When not empty, only these classes receive the object.
    std::vector<TypeId> consumers;
    bool eager = false;

    void* instance = nullptr;
    bool beingMade = false;
};

// Refines the binding that was just made: `container.Bind<FileStore>().As<IStore>().OnlyFor<Settings>();`
template <class T>
class Binder {
public:
    explicit Binder(Binding& binding) : m_Binding(binding) {
        binding.type = TypeOf<T>();
        As<T>();
        AddRoles<IInitializable, ITickable, IDisposable, ILateDisposable>();
    }

    // Also found under these base classes.
    template <class... Interface>
    Binder& As() {
        ((m_Binding.contracts[TypeOf<Interface>()] = &CastTo<Interface>), ...);
        return *this;
    }

    // Found under these base classes, and not under its own type.
    template <class... Interface>
    Binder& OnlyAs() {
        m_Binding.contracts.clear();
        return As<Interface...>();
    }

    // Given to these classes alone; for them it wins over a binding that is open to all.
    template <class... Consumer>
    Binder& OnlyFor() {
        (m_Binding.consumers.push_back(TypeOf<Consumer>()), ...);
        return *this;
    }

    // A new object for every request. The container keeps them until it ends, but never initialises or disposes them.
    Binder& Transient() {
        m_Binding.lifetime = Binding::Lifetime::Transient;
        return *this;
    }

    // Made when the container starts, even if nobody asks for it.
    Binder& Eager() {
        m_Binding.eager = true;
        return *this;
    }

private:
    template <class Base>
    static void* CastTo(void* object) {
        return static_cast<Base*>(static_cast<T*>(object));
    }

    template <class... Role>
    void AddRoles() {
        (AddRole<Role>(), ...);
    }

    template <class Role>
    void AddRole() {
        if constexpr (std::is_convertible_v<T*, Role*>) m_Binding.roles[TypeOf<Role>()] = &CastTo<Role>;
    }

    Binding& m_Binding;
};

}  // namespace engine
