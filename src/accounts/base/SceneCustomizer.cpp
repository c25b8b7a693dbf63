/*
 * Places extra objects in a scene by matching anchors. AddTo builds the canvas and records its
 * nine places, injection collects the bound elements, and Start hands each one to
 * AddCustomElement. That makes the copies, and Place then orders each among its siblings.
 */
#include "accounts/base/SceneCustomizer.h"

#include "engine/scene/ObjectTemplate.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;

ISceneCustomElement::Template SceneCustomizationContainer::SceneCustomElement::Prefab() const {
    // With neither a resource nor a prefab set, the result is an empty function, and calling it
    // throws std::bad_function_call.
    if (prefabResource.empty()) return prefab;
    // The path is captured by value, so the function doesn't depend on the element. A wrong path
    // shows only when a copy is made.
    return [path = prefabResource](SceneObject& parent) -> SceneObject& {
        SceneObject* const object = ObjectTemplate::Instantiate(path, &parent);
        if (!object) throw MissingObjectError("There is no object template " + path);
        return *object;
    };
}

SceneCustomizationContainer& SceneCustomizationContainer::AddTo(Scene& scene) {
    std::vector<SceneCustomContainer> places;
    ui::Nodes columns;
    for (const Vector2 anchor :
         {kTopLeft, kTop, kTopRight, kLeft, kCenter, kRight, kBottomLeft, kBottom, kBottomRight}) {
        const auto addPlace = [&places, anchor](SceneObject& place) { places.push_back({place, anchor}); };
        columns.push_back(ui::Column("Place", {.gap = 8}).At(anchor).Then(addPlace));
    }
    // The callbacks refer to the local list, so they must have run before it is moved into the
    // component. Start reads it from there.
    SceneObject& canvas = Mount(ui::Layer("Customization", depth::kHostScreen, {framework::kit::Safe(columns)})
                                    .With<SceneCustomizationContainer>(),
                                scene);
    auto& customization = ui::Node::Get<SceneCustomizationContainer>(canvas);
    customization.containers = std::move(places);
    return customization;
}

void SceneCustomizationContainer::InstallBindings(Container& container) {
    container.BindBorrowed(*this).OnlyAs<ISceneCustomizationContainer>();
}

void SceneCustomizationContainer::Inject(Container& container) {
    m_SceneCustomElements = container.ResolveAll<ISceneCustomElement>();
}

void SceneCustomizationContainer::AddCustomElement(const ISceneCustomElement& element) {
    for (const SceneCustomContainer& place : containers) {
        if (place.anchor == element.Anchor()) Place(element.Prefab()(*place.transform), element);
    }
}

void SceneCustomizationContainer::Start() {
    for (const ISceneCustomElement* element : m_SceneCustomElements) AddCustomElement(*element);
}

void SceneCustomizationContainer::Place(SceneObject& copy, const ISceneCustomElement& element) const {
    switch (element.SiblingMode()) {
    case SiblingIndexMode::First: return copy.SetSiblingIndex(0);
    case SiblingIndexMode::Last: return copy.SetSiblingIndex(std::numeric_limits<int>::max());
    case SiblingIndexMode::Index: {
        // The limit is that of the scene's own object, whichever place the copy is in.
        const int limit = static_cast<int>(Object().Children().size());
        // If that object has 4 children, an index of 9 becomes 4 and one of -2 becomes 0.
        return copy.SetSiblingIndex(std::clamp(element.SiblingIndex(), 0, limit));
    }
    }
    // Only a number outside the enum gets here, and by then the copy is already in the scene.
    throw ArgumentError("SiblingMode");
}

void ScriptableSceneCustomElementBundle::InstallBindings(Container& container) const {
    for (const auto& element : elements) {
        // Each binding owns a copy, so later changes to the bundle don't reach it.
        container.BindInstance(std::make_shared<SceneCustomizationContainer::SceneCustomElement>(element))
            .OnlyAs<ISceneCustomElement>();
    }
}

}  // namespace accounts
