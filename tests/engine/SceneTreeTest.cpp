/*
 * Checks the tree of scene objects: the order of children, what destroying does at once and what
 * at the end of the frame, the search for components, and which scene is active. The fixture
 * registers two scenes by name, starts a bench and makes a list with the children a, b and c.
 * Tests move these about or load the scenes, and read the outcome from names and addresses.
 */
#include <gmock/gmock.h>

#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using testing::ElementsAre;

// Remembers the container it was served by, so that a test can compare it with the one of a scene.
struct Lamp : Component {
    void Inject(Container& container) override { servedBy = &container; }

    Container* servedBy = nullptr;
};

class SceneTree : public testing::Test {
protected:
    SceneTree() {
        for (const char* name : {"a", "b", "c"}) list.CreateChild(name);
    }

    std::string Order() const {
        std::string names;
        for (const SceneObject* child : list.Children()) names += child->Name();
        return names;
    }

    // Gives each loaded scene a container of its own, so that their addresses tell the scenes
    // apart.
    static void Furnish(Scene& scene) { scene.SetContainer(std::make_shared<Container>()); }

    // The order of the fields matters: the list is created once the bench is there, and the scenes
    // stay registered until the bench has gone.
    SceneEntry hall{"Hall", Furnish};
    SceneEntry attic{"Attic", Furnish};
    test::TestBench bench;
    SceneObject& list = SceneObject::Create("List");
};

TEST_F(SceneTree, AChildTakesThePlaceItIsGiven) {
    SceneObject& a = *list.FindChild("a");
    // The index counts among the other children, after a is taken out. 9 is past the end and means
    // the last place, and -1 means the first.
    for (const auto& [index, order] : {std::pair{1, "bac"}, {9, "bca"}, {1, "bac"}, {-1, "abc"}}) {
        a.SetSiblingIndex(index);
        EXPECT_EQ(Order(), order);
        EXPECT_EQ(list.Children().at(a.SiblingIndex()), &a);
    }
}

TEST_F(SceneTree, ADestroyedChildIsOutOfItsParentAtOnceAndLastsTheFrame) {
    SceneObject& a = *list.FindChild("a");
    a.Destroy();
    EXPECT_EQ(a.Parent(), nullptr);
    EXPECT_EQ(list.FindChild("b")->SiblingIndex(), 0);
    // A destroyed object takes no new parent, so the order stays "bc".
    a.SetParent(&list);
    EXPECT_EQ(Order(), "bc");

    // The children leave the list while it is being walked. That d then gets index 0 shows that
    // none was skipped.
    for (SceneObject* child : list.Children()) child->Destroy();
    EXPECT_EQ(list.CreateChild("d").SiblingIndex(), 0);
    // Its memory lasts until the frame ends, so reading the name is still allowed here.
    EXPECT_EQ(a.Name(), "a");
    bench.RunFrames();
    EXPECT_EQ(Order(), "d");
}

TEST_F(SceneTree, ComponentsAreFoundAboveAndBelow) {
    SceneObject& leaf = list.FindChild("a")->CreateChild("leaf");
    EXPECT_EQ(leaf.GetComponentInParent<Lamp>(), nullptr);
    Lamp& hidden = list.FindChild("b")->AddComponent<Lamp>();
    // An inactive object is still searched, while a destroyed component is not found even before
    // the frame ends.
    list.FindChild("b")->SetActive(false);
    list.FindChild("c")->AddComponent<Lamp>().Destroy();
    Lamp& top = list.AddComponent<Lamp>();
    EXPECT_EQ(leaf.GetComponentInParent<Lamp>(), &top);

    Lamp& first = leaf.AddComponent<Lamp>();
    Lamp& second = leaf.AddComponent<Lamp>();
    EXPECT_EQ(leaf.GetComponentInParent<Lamp>(), &first);
    // Parents come before their children, and one branch is finished before the next: first and
    // second lie below a, hidden on b.
    EXPECT_THAT(list.GetComponentsInChildren<Lamp>(), ElementsAre(&top, &first, &second, &hidden));
}

TEST_F(SceneTree, AChosenSceneIsActiveUntilItGoesOrAnotherComes) {
    Scene& first = Scenes::Load("Hall");
    Scenes::Load("Attic", LoadSceneMode::Additive);
    Scenes::SetActive(first);
    EXPECT_EQ(&SceneObject::Create("Chair").GetScene(), &first);

    // Loading a further scene makes it the active one, even after another was chosen by hand.
    Scene& third = Scenes::Load("Attic", LoadSceneMode::Additive);
    EXPECT_EQ(&Scenes::Active(), &third);
    Scenes::SetActive(first);
    // When the active scene goes, the newest of those left takes over, not the Attic that was
    // loaded before it.
    Scenes::Unload(first);
    EXPECT_EQ(&Scenes::Active(), &third);
}

TEST_F(SceneTree, ATemplateIsServedByItsParentsContainer) {
    const ObjectTemplate entry("Things/Lamp", [](SceneObject& lamp) { lamp.AddComponent<Lamp>(); });
    // The second load makes Attic active, so the scene of the table and the active one differ, and
    // so do their containers.
    Scene& below = Scenes::Load("Hall");
    const Scene& active = Scenes::Load("Attic", LoadSceneMode::Additive);
    SceneObject& table = below.CreateObject("Table");

    const SceneObject* lamp = ObjectTemplate::Instantiate("Things/Lamp", &table);
    EXPECT_EQ(lamp->Parent(), &table);
    EXPECT_EQ(lamp->GetComponent<Lamp>()->servedBy, below.FindContainer());
    // Without a parent the object goes to the active scene and is served from there.
    EXPECT_EQ(ObjectTemplate::Instantiate("Things/Lamp")->GetComponent<Lamp>()->servedBy, active.FindContainer());
}

}  // namespace
