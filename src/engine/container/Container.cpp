/*
 * Finds the binding for a requested type, makes its object when needed and takes everything down
 * again. A request goes through this container and then its ancestors, and ObjectOf runs in the
 * one that holds the binding, where the constructor's needs become further requests. Throughout,
 * m_Consumer says who is asking, so that bindings reserved for certain classes can be matched.
 * Initialize must come before Tick, as it collects the services that tick.
 */
#include "engine/container/Container.h"

#include <fmt/core.h>

#include <ranges>

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/ScopeExit.h"

namespace engine {
namespace {

bool IsMadeAtStart(const Binding& binding) {
    // A role makes a service eager too, since one that nobody asked for could not be initialised
    // or ticked.
    return binding.lifetime == Binding::Lifetime::Single && (binding.eager || !binding.roles.empty());
}

std::string AskedBy(TypeId consumer) {
    return consumer ? fmt::format(", which {} needs", *consumer) : "";
}

}  // namespace

Container::Container(Parents parents) : m_Parents(std::move(parents)) {}

Container::~Container() {
    Dispose();
    // The bindings hold a share of the instances they were given, and would upset the order below.
    m_Bindings.clear();
    while (!m_Objects.empty()) m_Objects.pop_back();
}

std::vector<Container*> Container::AncestorContainers() const {
    std::vector<Container*> ancestors;
    const auto addParentsOf = [&ancestors](const Container& child) {
        for (const auto& parent : child.m_Parents) {
            if (std::ranges::find(ancestors, parent.get()) == ancestors.end()) ancestors.push_back(parent.get());
        }
    };
    addParentsOf(*this);
    // Goes by index because the list grows on the way. With parents A and B, both below C, it ends
    // as A, B, C, with C listed once.
    for (std::size_t next = 0; next < ancestors.size(); ++next) addParentsOf(*ancestors[next]);
    return ancestors;
}

// The services of this container that exist and play the role, in binding order.
template <class Role>
std::vector<Role*> Container::MadeServices() const {
    std::vector<Role*> services;
    for (const Binding& binding : m_Bindings) {
        const auto role = binding.roles.find(TypeOf<Role>());
        if (binding.lifetime == Binding::Lifetime::Single && binding.instance && role != binding.roles.end()) {
            // The instance is kept as a bare pointer to the bound type, and the stored cast shifts
            // it to the base.
            services.push_back(static_cast<Role*>(role->second(binding.instance)));
        }
    }
    return services;
}

void Container::Initialize() {
    if (std::exchange(m_Initialized, true)) return;
    for (Binding& binding : m_Bindings) {
        if (IsMadeAtStart(binding)) ObjectOf(binding);
    }
    for (IInitializable* service : MadeServices<IInitializable>()) service->Initialize();
    // Collected only once, so a service that is bound later is not ticked.
    m_Tickables = MadeServices<ITickable>();
}

void Container::Tick() {
    for (ITickable* service : m_Tickables) {
        // A tick may dispose the container, and then the remaining services are left alone.
        if (IsDisposed()) return;
        Guarded("a service's tick", [service] { service->Tick(); });
    }
}

void Container::Dispose() {
    if (IsDisposed()) return;
    // All fall silent first, so that none goes on because another has ended.
    for (Owner* owner : m_Owners) owner->Silence();
    m_Cancellation.Cancel();
    // Youngest first, so an owner ends before the owners it was given in its constructor.
    for (std::size_t left = m_Owners.size(); left > 0; --left) m_Owners[left - 1]->End();
    const auto disposables = MadeServices<IDisposable>();
    // Reverse binding order, which can differ from the order in which the services were made.
    // Those never made are not made now.
    for (IDisposable* service : std::views::reverse(disposables)) {
        Guarded("the end of a service", [service] { service->Dispose(); });
    }
    const auto lateDisposables = MadeServices<ILateDisposable>();
    for (ILateDisposable* service : std::views::reverse(lateDisposables)) {
        Guarded("the late end of a service", [service] { service->LateDispose(); });
    }
}

std::vector<Container*> Container::SelfAndAncestors() {
    std::vector<Container*> containers = AncestorContainers();
    containers.insert(containers.begin(), this);
    return containers;
}

std::vector<Binding*> Container::Offers(TypeId contract, TypeId consumer) {
    std::vector<Binding*> offers;
    for (Binding& binding : m_Bindings) {
        const bool allowed = binding.consumers.empty() || std::ranges::count(binding.consumers, consumer) > 0;
        // The bindings sit in a list, so these pointers stay valid when making an object adds
        // further bindings.
        if (allowed && binding.contracts.contains(contract)) offers.push_back(&binding);
    }
    return offers;
}

void* Container::ResolveRequired(TypeId contract) {
    if (void* object = ResolveOptional(contract)) return object;
    throw InvalidOperationError(fmt::format("Nothing is bound to {}{}", *contract, AskedBy(m_Consumer)));
}

void* Container::ResolveOptional(TypeId contract) {
    const auto isOpenToAll = [](const Binding* binding) { return binding->consumers.empty(); };
    for (Container* owner : SelfAndAncestors()) {
        std::vector<Binding*> offers = owner->Offers(contract, m_Consumer);
        // The nearest container with an offer decides, even if an ancestor has one reserved for
        // this consumer.
        if (offers.empty()) continue;
        // One open and one reserved binding leave the reserved one; two open or two reserved ones
        // are still ambiguous and throw.
        if (!std::ranges::all_of(offers, isOpenToAll)) std::erase_if(offers, isOpenToAll);
        if (offers.size() > 1) {
            throw InvalidOperationError(
                fmt::format("Several objects are bound to {}{}", *contract, AskedBy(m_Consumer)));
        }
        return offers.front()->contracts.at(contract)(owner->ObjectOf(*offers.front()));
    }
    return nullptr;
}

std::vector<void*> Container::ResolveEvery(TypeId contract) {
    std::vector<void*> objects;
    for (Container* owner : SelfAndAncestors()) {
        for (Binding* binding : owner->Offers(contract, m_Consumer)) {
            objects.push_back(binding->contracts.at(contract)(owner->ObjectOf(*binding)));
        }
    }
    return objects;
}

// Runs in the container that holds the binding, so a service never gets something that lives shorter than itself.
void* Container::ObjectOf(Binding& binding) {
    if (binding.instance) return binding.instance;
    // If A needs B and B needs A, the second request for A arrives while its first is still
    // running, and ends here instead of recursing forever.
    if (binding.beingMade) throw InvalidOperationError(fmt::format("{} depends on itself", *binding.type));

    binding.beingMade = true;
    // Cleared after a failure as well, so a later request can try again.
    const ScopeExit made([&binding] { binding.beingMade = false; });
    const ConsumerScope scope(*this, binding.type);
    std::shared_ptr<void> object = binding.make(*this);
    // A transient binding keeps no instance, so the next request makes another object.
    if (binding.lifetime == Binding::Lifetime::Single) binding.instance = object.get();
    return m_Objects.emplace_back(std::move(object)).get();
}

}  // namespace engine
