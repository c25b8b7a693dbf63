/*
 * Owns the loaded scenes and their objects, and drives the components' hooks from one shared
 * World. Load builds a scene from its registered entry and then refreshes its roots, whereupon
 * active components are created and enlist themselves; the Run methods walk those lists at each
 * step of the frame. Destroying only marks, so pointers held by running hooks stay valid until
 * RemoveDestroyed runs the last hooks and frees the memory. Loading and unloading sweep at once,
 * and so are refused while a hook is on the stack.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <ranges>
#include <span>
#include <typeindex>
#include <unordered_map>

#include "engine/app/StillMoment.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticReset.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Waits.h"

namespace engine {
namespace {

// The components of one class, among the first so many of all.
struct Search {
    std::vector<Component*> found;
    std::size_t searched = 0;
};

struct World {
    // Made on first use and not listed in `scenes`, so a single load doesn't unload it.
    std::unique_ptr<Scene> kept;
    std::vector<std::unique_ptr<Scene>> scenes;
    // Reads as none once that scene is destroyed; Active then falls back to the newest scene.
    Ref<Scene> chosen;
    // All three in the order of creation. Hooks append to them, so they are walked by index.
    std::vector<std::unique_ptr<SceneObject>> objects;
    std::vector<Component*> components;
    // Those of `components` with m_HasFrameHooks set. The others still get their last hooks
    // through the full list.
    std::vector<Component*> withFrameHooks;
    std::unordered_map<std::type_index, Search> searches;
    Event<const std::string&> loaded;
    Event<const std::string&> unloaded;
    // A count rather than a flag, since hooks nest: an Update that adds a component may have its
    // OnCreate run inside it.
    int hooksOnStack = 0;
    bool anyDestroyed = false;
} world;

const StaticReset reset{[] {
    world.loaded.Clear();
    world.unloaded.Clear();
}};

std::vector<const SceneEntry*>& Entries() {
    static std::vector<const SceneEntry*> entries;
    return entries;
}

void RequireNoHookOnStack() {
    if (world.hooksOnStack > 0) {
        throw InvalidOperationError("A hook must load and unload scenes with LoadAsync and UnloadAsync");
    }
}

}  // namespace

SceneEntry::SceneEntry(std::string name, Builder build) : m_Name(std::move(name)), m_Build(std::move(build)) {
    // Newest first, so of two entries with one name Load finds the one registered later.
    Entries().insert(Entries().begin(), this);
}

SceneEntry::~SceneEntry() {
    std::erase(Entries(), this);
}

Scenes::InsideHook::InsideHook() {
    ++world.hooksOnStack;
}

Scenes::InsideHook::~InsideHook() {
    --world.hooksOnStack;
}

bool Scenes::Exists(std::string_view name) {
    return std::ranges::count(Entries(), name, &SceneEntry::m_Name) > 0;
}

std::vector<std::string> Scenes::Names() {
    std::vector<std::string> names;
    std::ranges::transform(Entries(), std::back_inserter(names), &SceneEntry::m_Name);
    std::ranges::sort(names);
    return names;
}

std::vector<Scene*> Scenes::Loaded() {
    std::vector<Scene*> scenes;
    std::ranges::transform(world.scenes, std::back_inserter(scenes), &std::unique_ptr<Scene>::get);
    return scenes;
}

Scene* Scenes::Find(std::string_view name) {
    const auto found = std::ranges::find(world.scenes, name, &Scene::Name);
    return found == world.scenes.end() ? nullptr : found->get();
}

Scene& Scenes::Active() {
    if (world.chosen) {
        return *world.chosen;
    }
    return world.scenes.empty() ? Kept() : *world.scenes.back();
}

void Scenes::SetActive(Scene& scene) {
    world.chosen = scene;
}

Scene& Scenes::Kept() {
    if (!world.kept) {
        world.kept = std::make_unique<Scene>("Kept");
        // No builder runs for it, and unless it counted as built, no object in it would ever be
        // active.
        world.kept->m_Built = true;
    }
    return *world.kept;
}

Event<const std::string&>& Scenes::SceneLoaded() {
    return world.loaded;
}

Event<const std::string&>& Scenes::SceneUnloaded() {
    return world.unloaded;
}

Scene& Scenes::Load(std::string_view name, LoadSceneMode mode, const SceneEntry::Builder& finish) {
    RequireNoHookOnStack();
    const auto found = std::ranges::find(Entries(), name, &SceneEntry::m_Name);
    // Settled before anything is unloaded, so an unknown name leaves the loaded scenes alone.
    if (found == Entries().end()) {
        throw ArgumentError("There is no scene \"" + std::string(name) + "\"");
    }
    const SceneEntry& entry = **found;
    // Ends because Close, at the end of Unload, takes the scene out of the list.
    while (mode == LoadSceneMode::Single && !world.scenes.empty()) {
        Unload(*world.scenes.back());
    }
    Scene& scene = *world.scenes.emplace_back(std::make_unique<Scene>(entry.m_Name));
    // With no choice made, Active gives the scene just appended, so SceneObject::Create puts the
    // builder's objects there.
    world.chosen = nullptr;
    Build(scene, entry, finish);
    ExpectNewPicture();
    world.loaded(entry.m_Name);
    return scene;
}

void Scenes::Unload(Scene& scene) {
    RequireNoHookOnStack();
    // A copy, because Close frees the scene before the event is raised.
    const std::string name = scene.Name();
    DestroyObjectsOf(scene);
    Close(scene);
    world.unloaded(name);
}

Task<Scene*> Scenes::LoadAsync(std::string name, LoadSceneMode mode) {
    // The wait takes the load off the stack of the hook that asked, where Load would throw.
    co_await NextFrame();
    co_return &Load(name, mode);
}

Task<> Scenes::UnloadAsync(std::string name) {
    if (!Find(name)) throw ArgumentError("The scene \"" + name + "\" is not loaded");
    co_await NextFrame();
    // Two may have asked in one frame, as two fingers on two buttons do.
    if (Scene* const scene = Find(name)) Unload(*scene);
}

void Scenes::RunAsHook(std::string_view during, const std::function<void()>& work) {
    const InsideHook inside;
    Guarded(during, work);
}

void Scenes::RunFixedStep() {
    RunHook(&Component::FixedUpdate);
}

void Scenes::RunFrameHooks() {
    std::vector<Scene*> scenes = Loaded();
    scenes.insert(scenes.begin(), &Kept());
    for (const Scene* scene : scenes) {
        if (scene->m_Container) {
            // Counts as a hook, so a ticking service can't unload a scene that `scenes` still
            // points to.
            const InsideHook inside;
            scene->m_Container->Tick();
        }
    }
    RunHook(&Component::Update);
}

void Scenes::RunLateHooks() {
    RunHook(&Component::LateUpdate);
}

void Scenes::RemoveDestroyed() {
    // Last hooks and destructors may destroy more.
    while (std::exchange(world.anyDestroyed, false)) {
        for (std::size_t i = 0; i < world.components.size(); ++i) {
            if (world.components[i]->IsDestroyed()) {
                world.components[i]->Finish();
            }
        }
        // Memory goes only after a sweep that destroyed nothing more. If the OnDestroy of one
        // component destroys another that stands earlier in the list, the flag is set again and a
        // second sweep finishes that one; Finish does nothing for those already done.
        if (!world.anyDestroyed) {
            FreeDestroyed();
        }
    }
}

void Scenes::RunGUIPass() {
    // Waiting components start before the pass opens, outside any component's share of it.
    RunHook(nullptr);
    GUI::BeginPass();
    for (std::size_t i = 0; i < world.withFrameHooks.size(); ++i) {
        if (world.withFrameHooks[i]->IsRunning()) {
            GUI::BeginComponent();
            world.withFrameHooks[i]->RunHook(&Component::OnGUI);
        }
    }
    GUI::EndPass();
}

void Scenes::UnloadAll() {
    RequireNoHookOnStack();
    const std::vector<Scene*> scenes = Loaded();
    // The objects of all scenes go before the first container is disposed, so last hooks can still
    // use the services of any scene, also the kept one. The unloaded event isn't raised here.
    for (Scene* scene : scenes | std::views::reverse) {
        DestroyObjectsOf(*scene);
    }
    DestroyObjectsOf(Kept());
    for (Scene* scene : scenes | std::views::reverse) {
        Close(*scene);
    }
    Close(Kept());
    world.kept.reset();
}

const std::vector<std::unique_ptr<SceneObject>>& Scenes::Objects() {
    return world.objects;
}

const std::vector<Component*>& Scenes::ComponentsOf(const std::type_info& type, bool (*fits)(Component*)) {
    Search& search = world.searches[type];
    // Only components enlisted since the last search are tested: with 100 searched and 3 added,
    // just those 3. The result is kept by type alone, so `fits` must be the same test for the same
    // type. The list may hold components destroyed since, and it lasts only until FreeDestroyed
    // clears the searches.
    const std::size_t searched = std::exchange(search.searched, world.components.size());
    std::ranges::copy_if(std::span(world.components).subspan(searched), std::back_inserter(search.found), fits);
    return search.found;
}

SceneObject& Scenes::Adopt(std::unique_ptr<SceneObject> object) {
    return *world.objects.emplace_back(std::move(object));
}

void Scenes::Enlist(Component& component) {
    world.components.push_back(&component);
    if (component.m_HasFrameHooks) {
        world.withFrameHooks.push_back(&component);
    }
}

void Scenes::NoteDestruction() {
    world.anyDestroyed = true;
}

// Whatever waits to start does so first, so that no hook meets a neighbour that has not started.
void Scenes::RunHook(Component::Hook hook) {
    if (hook) {
        RunHook(nullptr);
    }
    for (std::size_t i = 0; i < world.withFrameHooks.size(); ++i) {
        world.withFrameHooks[i]->RunHook(hook);
    }
}

void Scenes::Build(Scene& scene, const SceneEntry& entry, const SceneEntry::Builder& finish) {
    try {
        entry.m_Build(scene);
        if (finish) {
            finish(scene);
        }
    } catch (...) {
        // Components of the unbuilt scene haven't been created, so they go without hooks. Close
        // frees the scene, which must not be touched afterwards.
        DestroyObjectsOf(scene);
        Close(scene);
        throw;
    }
    scene.m_Built = true;
    for (std::size_t i = 0; i < world.objects.size(); ++i) {
        // Roots suffice, since Refresh goes down to the children itself.
        if (SceneObject& object = *world.objects[i]; object.m_Scene == &scene && !object.m_Parent) {
            object.Refresh();
        }
    }
}

void Scenes::DestroyObjectsOf(Scene& scene) {
    // Marked first, so that an object which a last hook creates in this scene is destroyed at once
    // and swept as well.
    scene.MarkDestroyed();
    for (const auto& object : world.objects) {
        if (object->m_Scene == &scene) {
            object->Destroy();
        }
    }
    RemoveDestroyed();
}

void Scenes::FreeDestroyed() {
    const auto isDestroyed = [](const Component* component) { return component->IsDestroyed(); };
    std::erase_if(world.components, isDestroyed);
    std::erase_if(world.withFrameHooks, isDestroyed);
    // Erasing shifts the positions that `searched` counts, and the lists found may point to what
    // is about to be freed.
    world.searches.clear();

    // Destructors run only when the lists are in order again, and components go while their objects are still there.
    std::vector<std::unique_ptr<SceneObject>> objects;
    // Must stay declared after `objects`: locals are destroyed in reverse order, which is what
    // lets components go first.
    std::vector<std::unique_ptr<Component>> components;
    const auto moveDestroyed = [](auto& from, auto& to) {
        for (auto& item : from) {
            if (item->IsDestroyed()) {
                to.push_back(std::move(item));
            }
        }
        // The items moved out have left null pointers behind.
        std::erase(from, nullptr);
    };
    // Living objects are searched too, since a component can be destroyed alone.
    for (const auto& object : world.objects) {
        moveDestroyed(object->m_Components, components);
    }
    moveDestroyed(world.objects, objects);
}

void Scenes::Close(Scene& scene) {
    if (scene.m_Container) {
        scene.m_Container->Dispose();
        scene.m_Container.reset();
    }
    // A service may have made an object while it was disposed.
    RemoveDestroyed();
    // Frees the scene. The kept one isn't in this list, so UnloadAll resets it separately.
    std::erase_if(world.scenes, [&](const auto& loaded) { return loaded.get() == &scene; });
}

}  // namespace engine
