/*
 * Gives scenes their containers and answers how they nest. LoadScene leaves the caller's wishes in
 * one shared variable, and Create, called by the scene's builder or by the hook after it, picks
 * them up, settles the parents, puts a new container on the scene, installs the bindings and
 * starts it. The queries keep no list of their own: they go through the loaded scenes each time
 * and compare containers.
 */
#include "framework/scenes/SceneContext.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "framework/scenes/SceneContextLoader.h"

namespace framework {
namespace {

using namespace engine;

// Carries the loader's wishes past the scene's builder to Create. It is set only inside LoadScene.
SceneContext::Preparation prepared;

template <class Predicate>
std::vector<SceneContext*> RegisteredWhere(Predicate matches) {
    std::vector<SceneContext*> contexts = SceneContext::Registry();
    std::erase_if(contexts, [&matches](const SceneContext* context) { return !matches(*context); });
    return contexts;
}

// Without contracts the parent is the root container, or nothing if there is none yet. With
// contracts, each loaded scene that has at least one of the names becomes a parent, so there may
// be several; finding none is an error.
Container::Parents FindParents(const Scene& scene, const std::vector<std::string>& contracts) {
    if (contracts.empty()) {
        const auto& root = Scenes::Kept().GetContainer();
        return root ? Container::Parents{root} : Container::Parents{};
    }
    const auto isWanted = [&contracts](const SceneContext& context) {
        return std::ranges::any_of(contracts, [&context](const auto& name) { return context.HasContract(name); });
    };
    Container::Parents parents;
    for (const SceneContext* context : RegisteredWhere(isWanted)) parents.push_back(context->GetContainer());
    if (parents.empty()) {
        throw InvalidOperationError(
            fmt::format("Scene {} needs a loaded scene with contract {}", scene.Name(), contracts.front()));
    }
    return parents;
}

void InstallAndStart(Container& container, SceneContext* context, std::initializer_list<Installer> installers) {
    // The loader is bound first, but under its interface only after the installers, so that a
    // decorator can take that place.
    auto loader = container.Bind<SceneContextLoader>(context);
    for (const Installer& install : installers) {
        // Calling an empty std::function would throw, and each installer is optional.
        if (install) install(container);
    }
    // An installer may have put a decorator in front of the loader.
    if (!container.HasOwn<ISceneContextLoader>()) loader.As<ISceneContextLoader>();
    // Comes last, because installers may only add bindings to a container that has not started.
    container.Initialize();
}

}  // namespace

SceneContext& SceneContext::Create(Scene& scene, const Settings& settings) {
    // Taken and cleared in one go, so that another Create during the same load doesn't get these
    // parents and installers as well.
    Preparation preparation = std::exchange(prepared, {});
    // Parents chosen by the loader win; the scene's contract names count only when it chose none.
    if (preparation.parents.empty()) preparation.parents = FindParents(scene, settings.parentContractNames);
    // What the scene has bound for itself, such as its texts, stays in reach.
    if (const auto& own = scene.GetContainer()) preparation.parents.push_back(own);
    const auto container = std::make_shared<Container>(std::move(preparation.parents));
    // Must come before the context is made, whose constructor reads its container from the scene.
    // The context keeps it weakly, since the container owns the context.
    scene.SetContainer(container);
    const auto context = std::make_shared<SceneContext>(scene, settings.contractNames);
    container->BindInstance(context);
    InstallAndStart(*container, context.get(),
                    {preparation.extraBindings, settings.install, preparation.extraBindingsLate});
    return *context;
}

// The loader gets no context here, which is how it knows that it belongs to the root.
Container& SceneContext::CreateRoot(const Installer& install) {
    const auto container = std::make_shared<Container>();
    Scenes::Kept().SetContainer(container);
    InstallAndStart(*container, nullptr, {install});
    return *container;
}

SceneContext& SceneContext::LoadScene(std::string_view sceneName, LoadSceneMode mode, Preparation preparation) {
    prepared = std::move(preparation);
    // Clears the wishes even when the load throws; otherwise the next scene to be created would
    // take them.
    const ScopeExit forget([] { prepared = {}; });
    const auto ensureContext = [](Scene& scene) {
        // A scene whose builder made no context gets a plain one, so that there is one to answer
        // below.
        if (!Of(scene)) Create(scene, {});
    };
    return *Of(Scenes::Load(sceneName, mode, ensureContext));
}

SceneContext* SceneContext::Of(const Scene& scene) {
    const auto& container = scene.GetContainer();
    // Asks for the container's own context first, since Resolve may otherwise reach that of a
    // parent.
    return container && container->HasOwn<SceneContext>() ? &container->Resolve<SceneContext>() : nullptr;
}

std::vector<SceneContext*> SceneContext::Registry() {
    std::vector<SceneContext*> contexts;
    for (const Scene* scene : Scenes::Loaded()) {
        if (SceneContext* context = Of(*scene)) contexts.push_back(context);
    }
    return contexts;
}

SceneContext::SceneContext(Scene& scene, std::vector<std::string> contractNames)
    : m_Scene(scene),
      m_SceneName(scene.Name()),
      m_Container(scene.GetContainer()),
      m_ContractNames(std::move(contractNames)) {}

bool SceneContext::HasContract(std::string_view name) const {
    return std::ranges::count(m_ContractNames, name) > 0;
}

// Only containers of scene contexts are compared, so the root and a scene's earlier container drop
// out.
std::vector<SceneContext*> SceneContext::GetParentContexts() const {
    return RegisteredWhere([this](const SceneContext& other) {
        return std::ranges::count(GetContainer()->ParentContainers(), other.GetContainer()) > 0;
    });
}

// Of several parents this is the one loaded first.
SceneContext* SceneContext::GetParentContext() const {
    const std::vector<SceneContext*> parents = GetParentContexts();
    return parents.empty() ? nullptr : parents.front();
}

std::vector<SceneContext*> SceneContext::GetAncestorContexts() const {
    return RegisteredWhere([this](const SceneContext& other) { return other.IsAncestorOf(*this); });
}

// Looks upwards from the candidate. With A above B and B above C, A is an ancestor of both.
bool SceneContext::IsAncestorOf(const SceneContext& candidate) const {
    return std::ranges::count(candidate.GetContainer()->AncestorContainers(), GetContainer().get()) > 0;
}

}  // namespace framework
