#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Task.h"

namespace engine {

enum class LoadSceneMode { Single, Additive };

// Makes a scene known by its name. A later entry of the same name hides an earlier one while it lives.
//     const SceneEntry entry{"ScMenuLevel", [](Scene& scene) { scene.CreateObject("Menu").AddComponent<…>(); }};
class SceneEntry {
public:
    using Builder = std::function<void(Scene&)>;

    SceneEntry(std::string name, Builder build);
    SceneEntry(const SceneEntry&) = delete;
    ~SceneEntry();

private:
    friend class Scenes;

    std::string m_Name;
    Builder m_Build;
};

// All loaded scenes with their objects and components.
// Beside them there is always the kept scene, for what outlives scene changes.
class Scenes {
public:
    static bool Exists(std::string_view name);
    static std::vector<std::string> Names();
    // Oldest first, without the kept scene.
    static std::vector<Scene*> Loaded();
    static Scene* Find(std::string_view name);
    // Where new objects go: the scene that was loaded last, or else the kept one.
    static Scene& Active();
    // Chooses another, until it goes or the next one is loaded.
    static void SetActive(Scene& scene);
    static Scene& Kept();
    // Raised when the scene's components have been created, and when its objects and container have gone.
    static Event<const std::string&>& SceneLoaded();
    static Event<const std::string&>& SceneUnloaded();

    // The running components of a class, oldest first.
    template <class T>
    static std::vector<T*> FindComponents() {
        const auto fits = [](Component* component) { return dynamic_cast<T*>(component) != nullptr; };
        std::vector<T*> found;
        for (Component* component : ComponentsOf(typeid(T), fits)) {
            if (component->IsRunning()) {
                found.push_back(dynamic_cast<T*>(component));
            }
        }
        return found;
    }

    template <class T>
    static T* FindComponent() {
        const std::vector<T*> found = FindComponents<T>();
        return found.empty() ? nullptr : found.front();
    }

    // At once, and so not from a component's hook. Replaced scenes are gone to the end before the new one is built.
    // An unknown name fails before anything is unloaded; a builder that fails leaves no scene behind.
    // `finish` runs right after the scene's own builder, as a part of it.
    static Scene& Load(std::string_view name, LoadSceneMode mode = LoadSceneMode::Single,
                       const SceneEntry::Builder& finish = {});
    static void Unload(Scene& scene);
    // The same in the next frame, from anywhere.
    static Task<Scene*> LoadAsync(std::string name, LoadSceneMode mode = LoadSceneMode::Single);
    static Task<> UnloadAsync(std::string name);

    // The loop's part, in the order of a frame.
    static void RunAsHook(std::string_view during, const std::function<void()>& work);
    static void RunFixedStep();
    static void RunFrameHooks();
    static void RunLateHooks();
    static void RemoveDestroyed();
    static void RunGUIPass();
    // The program's end: all objects, kept ones too, and then all containers, youngest first.
    static void UnloadAll();

private:
    friend class Component;
    friend class Scene;
    friend class SceneObject;

    // While one lives, a component's code is on the stack and nothing may be freed.
    struct InsideHook {
        InsideHook();
        ~InsideHook();
    };

    static const std::vector<std::unique_ptr<SceneObject>>& Objects();
    static const std::vector<Component*>& ComponentsOf(const std::type_info& type, bool (*fits)(Component*));
    static SceneObject& Adopt(std::unique_ptr<SceneObject> object);
    static void Enlist(Component& component);
    static void NoteDestruction();

    static void RunHook(Component::Hook hook);
    static void Build(Scene& scene, const SceneEntry& entry, const SceneEntry::Builder& finish);
    static void DestroyObjectsOf(Scene& scene);
    static void FreeDestroyed();
    static void Close(Scene& scene);
};

}  // namespace engine
