#pragma once

#include "engine/container/Binding.h"
#include "engine/container/Lifecycle.h"
#include "engine/container/TypeId.h"
#include "engine/tasks/Owner.h"

#include <algorithm>
#include <cstddef>
#include <functional>
#include <list>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// What BindFactory binds. Each call makes a new object that belongs to the caller.
template <class Product, class... Args>
using Factory = std::function<std::unique_ptr<Product>(Args...)>;

template <class T>
inline constexpr bool kIsVector = false;
template <class T>
inline constexpr bool kIsVector<std::vector<T>> = true;

// What a constructor of Consumer can ask for by reference or pointer. Leaving out Consumer itself keeps the copy
// constructor from looking like a need.
template <class T, class Consumer>
concept RequiredBy =
    std::is_class_v<T> && !std::is_same_v<std::remove_cv_t<T>, Consumer> && !kIsVector<std::remove_cv_t<T>>;

// Makes, joins and owns the services of the app or of one scene. What it lacks it takes from its parents, nearest
// first. A service says what it needs by its constructor, and the container fills that in:
//
//     Jukebox(Settings settings,           // given at the call: container.Bind<Jukebox>(settings)
//             IStore& store,               // required
//             Analytics* analytics,        // optional, null when nothing is bound
//             std::vector<ISong*> songs);  // every binding of the type, in binding order
//
// A class that has `void Inject(Container&)`, as every component does, is called there too and asks for itself.
class Container {
public:
    using Parents = std::vector<std::shared_ptr<Container>>;

    explicit Container(Parents parents = {});
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    ~Container();

    const Parents& ParentContainers() const { return m_Parents; }
    // Parents, their parents and so on, nearest first.
    std::vector<Container*> AncestorContainers() const;
    bool IsDisposed() const { return m_Cancellation.IsCancelled(); }
    // Cancelled when the container ends.
    CancellationToken Token() const { return m_Cancellation.Token(); }

    // One T, made when first asked for; `leading` are the first arguments of its constructor.
    template <class T, class... Leading>
    Binder<T> Bind(Leading... leading) {
        return BindMadeBy<T>([leading...](Container& container) { return container.Create<T>(leading...); });
    }

    // The same for a T that needs a hand: `make` takes the container and answers a smart pointer.
    template <class T, class Make>
    Binder<T> BindMadeBy(Make make) {
        Binding& binding = m_Bindings.emplace_back();
        binding.make = [make](Container& container) {
            std::shared_ptr<T> object(make(container));
            container.NoteIfOwner(object.get());
            return object;
        };
        return Binder<T>(binding);
    }

    // An object that the container owns from now on, like one it made itself.
    template <class T>
    Binder<T> BindInstance(std::shared_ptr<T> instance) {
        return BindMadeBy<T>([instance](Container&) { return instance; });
    }

    // Somebody else's object, which outlives the container and is neither initialised nor disposed by it.
    template <class T>
    Binder<T> BindBorrowed(T& instance) {
        Binding& binding = m_Bindings.emplace_back();
        binding.lifetime = Binding::Lifetime::Borrowed;
        binding.instance = std::addressof(instance);
        return Binder<T>(binding);
    }

    // The same for one that `find` answers a reference to, when somebody first asks: a component, say.
    template <class T, class Find>
    Binder<T> BindBorrowedFrom(Find find) {
        Binding& binding = m_Bindings.emplace_back();
        binding.make = [find](Container& container) {
            return std::shared_ptr<T>(std::shared_ptr<void>(), std::addressof(find(container)));
        };
        Binder<T> binder(binding);
        binding.roles.clear();
        return binder;
    }

    // Binds a Factory<Product, Args...> that makes a Concrete from its arguments and this container.
    template <class Product, class Concrete = Product, class... Args>
    Binder<Factory<Product, Args...>> BindFactory() {
        return BindInstance(std::make_shared<Factory<Product, Args...>>(
            [this](Args... args) { return Create<Concrete>(std::forward<Args>(args)...); }));
    }

    // From now on nobody finds a T in this container itself. What was bound as one lives on until the container ends.
    template <class T>
    void Unbind() {
        for (Binding& binding : m_Bindings) binding.contracts.erase(TypeOf<T>());
    }

    // Whether this container or an ancestor has a T; nothing is made.
    template <class T>
    bool Has() {
        return std::ranges::any_of(SelfAndAncestors(), [](Container* container) { return container->HasOwn<T>(); });
    }

    // The same without the ancestors.
    template <class T>
    bool HasOwn() {
        return !Offers(TypeOf<T>(), m_Consumer).empty();
    }

    // Throws InvalidOperationError when there is no T, or no way to choose between two.
    template <class T>
    T& Resolve() {
        return *static_cast<T*>(ResolveRequired(TypeOf<T>()));
    }

    template <class T>
    T* TryResolve() {
        return static_cast<T*>(ResolveOptional(TypeOf<T>()));
    }

    // Points each at the service of its type, all of which must be there: Fill(m_Settings, m_Dialogs).
    template <class... T>
    void Fill(T*&... services) {
        ((services = &Resolve<std::remove_const_t<T>>()), ...);
    }

    // This container's in binding order, then its ancestors'.
    template <class T>
    std::vector<T*> ResolveAll() {
        std::vector<T*> all;
        for (void* object : ResolveEvery(TypeOf<T>())) all.push_back(static_cast<T*>(object));
        return all;
    }

    // A new T with its needs filled in, bound or not. It belongs to the caller.
    template <class T, class... Leading>
    std::unique_ptr<T> Create(Leading&&... leading) {
        const ConsumerScope scope(*this, TypeOf<T>());
        constexpr std::size_t most = std::is_aggregate_v<T> ? 0 : kMostNeeds;
        auto object = Construct<T>(std::make_index_sequence<most>(), std::forward<Leading>(leading)...);
        if constexpr (requires { object->Inject(*this); }) Inject(*object);
        return object;
    }

    // Lets an object that was made elsewhere ask for its services, including those bound only for its class.
    template <class T>
    void Inject(T& object) {
        const ConsumerScope scope(*this, TypeOf<T>());
        object.Inject(*this);
    }

    // Makes every service that is eager or takes part in the container's life, then initialises them.
    // A failure passes out: a half-started container is of no use.
    void Initialize();
    // A service that fails is logged, and the others are still called. The same holds for Dispose.
    void Tick();
    // Ends the services that are owners and cancels the token, then disposes and late-disposes.
    // The objects themselves go with the container, youngest first.
    void Dispose();

private:
    static constexpr std::size_t kMostNeeds = 10;

    // Stands for one constructor argument of a Consumer, and turns into whatever that argument is.
    template <class Consumer, std::size_t Position>
    struct Need {
        Container& container;

        template <RequiredBy<Consumer> T>
        operator T&() const {
            return container.Resolve<std::remove_cv_t<T>>();
        }
        template <RequiredBy<Consumer> T>
        operator T*() const {
            return container.TryResolve<std::remove_cv_t<T>>();
        }
        template <class T>
        operator std::vector<T*>() const {
            return container.ResolveAll<T>();
        }
    };

    // Says whose needs are being filled, for as long as it lives.
    class ConsumerScope {
    public:
        ConsumerScope(Container& container, TypeId consumer)
            : m_Container(container), m_Outer(std::exchange(container.m_Consumer, consumer)) {}
        ~ConsumerScope() { m_Container.m_Consumer = m_Outer; }

    private:
        Container& m_Container;
        TypeId m_Outer;
    };

    // Calls the longest constructor, by offering one need fewer until one fits.
    template <class T, std::size_t... Position, class... Leading>
    std::unique_ptr<T> Construct(std::index_sequence<Position...>, Leading&&... leading) {
        if constexpr (sizeof...(Position) == 0 || std::is_constructible_v<T, Leading..., Need<T, Position>...>) {
            return std::make_unique<T>(std::forward<Leading>(leading)..., Need<T, Position>{*this}...);
        } else {
            return Construct<T>(std::make_index_sequence<sizeof...(Position) - 1>(), std::forward<Leading>(leading)...);
        }
    }

    // A service may be bound by an interface, and be an owner behind it.
    template <class T>
    void NoteIfOwner(T* service) {
        if constexpr (std::is_convertible_v<T*, Owner*> || (std::is_polymorphic_v<T> && !std::is_const_v<T>)) {
            if (Owner* owner = dynamic_cast<Owner*>(service)) m_Owners.push_back(owner);
        }
    }

    std::vector<Container*> SelfAndAncestors();
    std::vector<Binding*> Offers(TypeId contract, TypeId consumer);
    void* ResolveRequired(TypeId contract);
    void* ResolveOptional(TypeId contract);
    std::vector<void*> ResolveEvery(TypeId contract);
    void* ObjectOf(Binding& binding);
    template <class Role>
    std::vector<Role*> MadeServices() const;

    Parents m_Parents;
    std::list<Binding> m_Bindings;
    std::vector<std::shared_ptr<void>> m_Objects;
    std::vector<Owner*> m_Owners;
    std::vector<ITickable*> m_Tickables;
    TypeId m_Consumer = nullptr;
    bool m_Initialized = false;
    CancellationSource m_Cancellation;
};

}  // namespace engine
