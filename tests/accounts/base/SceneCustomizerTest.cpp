/*
 * Loads a scene with three places and two bundles of custom elements, then reads the names of the
 * children in each place to see what was put in and in which order. The bundles and the customizer
 * meet in one container, which is filled while the scene loads, so the test itself places nothing.
 */
#include <gmock/gmock.h>

#include "accounts/base/SceneCustomizer.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/support/TestBench.h"
#include "framework/scenes/SceneContext.h"

namespace {

using namespace accounts;
using namespace engine;
using Element = SceneCustomizationContainer::SceneCustomElement;

Element Make(const std::string& name, Vector2 anchor, SiblingIndexMode mode = SiblingIndexMode::Last, int index = 0) {
    Element element;
    element.anchor = anchor;
    // The name is captured by value because the prefab runs after Make has returned.
    element.prefab = [name](SceneObject& parent) -> SceneObject& { return parent.CreateChild(name); };
    element.siblingIndexMode = mode;
    element.siblingIndex = index;
    return element;
}

TEST(SceneCustomizer, PutsACopyIntoEachPlaceWithTheSameAnchor) {
    test::TestBench bench;
    const ObjectTemplate flag{"Decor/Flag", [](SceneObject&) {}};
    // This element has both a prefab and a resource. Finding "Flag" and not "wins not" among the
    // children shows that the resource takes precedence.
    Element resource = Make("wins not", kLeft, SiblingIndexMode::Index, -3);
    resource.prefabResource = "Decor/Flag";
    ScriptableSceneCustomElementBundle bundles[2];
    bundles[0].elements = {Make("last", kLeft), Make("first", kLeft, SiblingIndexMode::First), Make("nowhere", kTop)};
    bundles[1].elements = {resource, Make("right", kRight)};

    std::map<std::string, Ref<SceneObject>> places;
    const SceneEntry entry{"Screen", [&](Scene& scene) {
                               auto& customizer =
                                   scene.CreateObject("Customizer").AddComponent<SceneCustomizationContainer>();
                               for (const auto& [name, anchor] : {std::pair{"a", kLeft}, {"b", kLeft}, {"c", kRight}}) {
                                   places[name] = scene.CreateObject(name);
                                   places[name]->CreateChild("own");
                                   customizer.containers.push_back({places[name], anchor});
                               }
                               framework::SceneContext::Create(scene, {.install = [&](Container& own) {
                                                                   for (const auto& bundle : bundles)
                                                                       bundle.InstallBindings(own);
                                                                   customizer.InstallBindings(own);
                                                               }});
                           }};
    Scene& scene = Scenes::Load("Screen");
    bench.RunFrames();
    const auto childrenOf = [&](const char* name) {
        std::string names;
        for (const SceneObject* child : places[name]->Children()) names += child->Name() + " ";
        return names;
    };
    // Starting from "own", Last gives "own last", First gives "first own last", and index -3 ends
    // up before them all. "nowhere" is missing because no place has the anchor kTop.
    EXPECT_EQ(childrenOf("a"), "Flag first own last ");
    EXPECT_EQ(childrenOf("b"), childrenOf("a"));
    EXPECT_EQ(childrenOf("c"), "own right ");

    auto& customizer = scene.GetContainer()->Resolve<ISceneCustomizationContainer>();
    // A mode that is none of the known ones is refused with an error, not treated as Last.
    EXPECT_THROW(customizer.AddCustomElement(Make("odd", kRight, SiblingIndexMode(9))), ArgumentError);
}

}  // namespace
