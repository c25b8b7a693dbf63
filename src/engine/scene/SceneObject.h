#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Container.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

class Scene;

// A named thing in a scene: it has a place, children, and components that make it do something.
// The engine owns it; keep a Ref to it. It goes with its parent or its scene.
class SceneObject final : public Mortal {
public:
    // In the active scene.
    static SceneObject& Create(std::string name);
    // The oldest active object of that name in any scene, or none. "Parent/Child" names a path.
    static SceneObject* Find(std::string_view name);

    const std::string& Name() const { return m_Name; }
    Scene& GetScene() const { return *m_Scene; }
    SceneObject* Parent() const { return m_Parent; }
    // A copy, so that they may be moved or destroyed on the way through it.
    std::vector<SceneObject*> Children() const { return m_Children; }
    // Its place among its parent's children, from 0. A root has no siblings.
    int SiblingIndex() const;
    // Also one that is switched off. "Child/Grandchild" names a path.
    SceneObject* FindChild(std::string_view name) const;
    bool IsActiveSelf() const { return m_Active; }
    bool IsActiveInHierarchy() const;
    // Changes whenever a child or a component comes, goes, changes places or is switched, here or anywhere below.
    unsigned Revision() const { return m_Revision; }

    // In the world: with what all parents add.
    Vector3 Position() const;
    Vector3 WorldScale() const;
    float Rotation() const;
    Vector3 TransformPoint(Vector3 local) const;

    template <class T>
    T* GetComponent() const {
        for (const auto& component : m_Components) {
            if (T* found = dynamic_cast<T*>(component.get()); found && !component->IsDestroyed()) {
                return found;
            }
        }
        return nullptr;
    }

    // In the order in which they were added.
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        CollectOwnComponents(found);
        return found;
    }

    // This object's own first, then depth first.
    template <class T>
    T* GetComponentInChildren() const {
        T* found = GetComponent<T>();
        for (const SceneObject* child : m_Children) {
            found = found ? found : child->GetComponentInChildren<T>();
        }
        return found;
    }

    // All of them in that order, also those that are switched off.
    template <class T>
    std::vector<T*> GetComponentsInChildren() const {
        std::vector<T*> found;
        CollectComponents(found);
        return found;
    }

    // This object's own first, then the nearest above it.
    template <class T>
    T* GetComponentInParent() const {
        T* const own = GetComponent<T>();
        return own || !m_Parent ? own : m_Parent->GetComponentInParent<T>();
    }

    template <std::derived_from<Component> T, class... Arguments>
    T& AddComponent(Arguments&&... arguments) {
        auto component = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T& added = *component;
        static_cast<Component&>(added).m_HasFrameHooks = !std::same_as<typename T::WithoutFrameHooks, T>;
        Attach(std::move(component), [](Component& self, Container& from) { from.Inject(static_cast<T&>(self)); });
        return added;
    }

    SceneObject& CreateChild(std::string name);
    void SetName(std::string name) { m_Name = std::move(name); }
    // Keeps the local place and joins the parent's scene. None makes it a root.
    void SetParent(SceneObject* parent);
    // The others keep their order. An index beyond either end means that end.
    void SetSiblingIndex(int index);
    void SetActive(bool active);
    void SetPosition(Vector3 world);
    // Leaves its parent and outlives every scene.
    void KeepAcrossScenes();
    // With its children. At once it is out of its parent and references read as none;
    // the last hooks run, and its memory goes, at the end of the frame.
    void Destroy();

    // Relative to the parent. The angle is in degrees, anticlockwise.
    Vector3 m_LocalPosition;
    Vector3 m_LocalScale{1, 1, 1};
    float m_LocalRotation = 0;
    // Cameras choose by layer what they see.
    int m_Layer = 0;

    // Only a scene can make one.
    class Permit {
        friend class Scene;
        Permit() = default;
    };
    SceneObject(Permit, Scene& scene, std::string name) : m_Name(std::move(name)), m_Scene(&scene) {}

private:
    friend class Component;
    friend class Scenes;

    template <class T>
    void CollectOwnComponents(std::vector<T*>& found) const {
        for (const auto& component : m_Components) {
            if (T* match = dynamic_cast<T*>(component.get()); match && !component->IsDestroyed()) {
                found.push_back(match);
            }
        }
    }

    template <class T>
    void CollectComponents(std::vector<T*>& found) const {
        CollectOwnComponents(found);
        for (const SceneObject* child : m_Children) {
            child->CollectComponents(found);
        }
    }

    void Attach(std::unique_ptr<Component> component, void (*injector)(Component&, Container&));
    void Refresh();
    void MoveTo(Scene& scene);
    void LeaveParent();
    void NoteChange();

    std::string m_Name;
    Scene* m_Scene;
    SceneObject* m_Parent = nullptr;
    std::vector<SceneObject*> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    bool m_Active = true;
    unsigned m_Revision = 0;
};

}  // namespace engine
