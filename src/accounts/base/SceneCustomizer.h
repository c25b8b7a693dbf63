#pragma once

#include <functional>
#include <limits>
#include <string>
#include <vector>

#include "engine/canvas/Placement.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/StandaloneScriptableInstaller.h"

// Objects of ours in scenes that don't know of them: a scene offers places, each at one of the nine anchors, and its
// container holds the elements that go to the places with the same anchor.
namespace accounts {

enum class SiblingIndexMode { First = 0, Last = 1, Index = 2 };

class ISceneCustomElement {
public:
    // Makes a new object below the parent.
    using Template = std::function<engine::SceneObject&(engine::SceneObject& parent)>;

    virtual ~ISceneCustomElement() = default;

    virtual Template Prefab() const = 0;
    virtual engine::Vector2 Anchor() const = 0;
    virtual int SiblingIndex() const = 0;
    virtual SiblingIndexMode SiblingMode() const = 0;
};

class ISceneCustomizationContainer {
public:
    virtual ~ISceneCustomizationContainer() = default;
    // Puts a copy into each place with the element's anchor; without one, nowhere.
    virtual void AddCustomElement(const ISceneCustomElement& element) = 0;
};

// The places of one scene. At its start it fills them with the elements of its scene's container, in their order.
class SceneCustomizationContainer : public engine::Component, public ISceneCustomizationContainer {
public:
    struct SceneCustomElement : ISceneCustomElement {
        Template Prefab() const override;
        engine::Vector2 Anchor() const override { return anchor; }
        int SiblingIndex() const override { return siblingIndex; }
        SiblingIndexMode SiblingMode() const override { return siblingIndexMode; }

        engine::Vector2 anchor = engine::kCenter;
        // Of an object template. It wins over `prefab`.
        std::string prefabResource;
        Template prefab;
        int siblingIndex = std::numeric_limits<int>::max();
        SiblingIndexMode siblingIndexMode = SiblingIndexMode::Last;
    };

    struct SceneCustomContainer {
        engine::Ref<engine::SceneObject> transform;
        engine::Vector2 anchor;
    };

    // On a canvas of its own, with a place at each of the nine anchors. It lies in front of what is mounted before.
    static SceneCustomizationContainer& AddTo(engine::Scene& scene);

    void InstallBindings(engine::Container& container);
    void Inject(engine::Container& container) override;
    void AddCustomElement(const ISceneCustomElement& element) override;

    std::vector<SceneCustomContainer> containers;

private:
    void Start() override;
    void Place(engine::SceneObject& copy, const ISceneCustomElement& element) const;

    std::vector<ISceneCustomElement*> m_SceneCustomElements;
};

// Elements for the container of a scene. Several bundles add up.
struct ScriptableSceneCustomElementBundle : framework::IInstaller {
    std::vector<SceneCustomizationContainer::SceneCustomElement> elements;

    void InstallBindings(engine::Container& container) const override;
};

}  // namespace accounts
