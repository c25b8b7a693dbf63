// The children of the family as pictures and names, and how one of them gets another picture.

#include <gmock/gmock.h>

#include "engine/graphics/Texture.h"
#include "framework/kit/Kit.h"
#include "framework/views/SpinnerView.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "hub/screens/profiles/LaunchpadProfileButtonView.h"
#include "hub/screens/profiles/ProfileLaunchpadButton.h"
#include "hub/screens/profiles/ProfileSheetBehaviour.h"
#include "hub/support/Children.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace framework::kit;
using namespace hub;
using profiles::ProfilePtr;
using testing::ElementsAre;
using testing::IsEmpty;

class ProfileButtonsTest : public testing::Test {
protected:
    // The launchpad's button and its sheet, for a family.
    void Show(std::vector<std::string> names) {
        const auto made = std::make_shared<test::Children>(std::move(names));
        family = made.get();
        bench.Manager().ProfileManager = {made, &made->list};
        SceneObject& stage = SceneObject::Create("Stage");
        Mount(ScreenLayer("Screen", {Embed<LaunchpadProfileButtonView>("Who").At(kTopLeft),
                                     Embed<ProfileSheetBehaviour>("ProfileSheet")}),
              stage);
        sheet = SceneObject::Find("ProfileSheet")->GetComponent<ProfileSheetBehaviour>();
        Node::Get<Animator>(sheet->Object()).SetBool(ProfileSheetBehaviour::IsVisible, true);
        bench.RunFor(0.5f);
    }

    std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (auto* button : sheet->Object().GetComponentsInChildren<ProfileLaunchpadButton>()) {
            const bool isChosen = button->Object().FindChild("Selected")->IsActiveSelf();
            names.push_back((isChosen ? "*" : "") + Node::Get<Label>(button->Object(), "Name").Text());
        }
        return names;
    }
    std::string PictureOf(const char* path) {
        return Node::Get<Picture>(*SceneObject::Find(path)).GetTexture()->Name();
    }

    test::HubBench bench;
    // The manager's.
    test::Children* family = nullptr;
    Ref<ProfileSheetBehaviour> sheet;
};

TEST(AvatarStoreTest, WhoeverHasNoPictureGetsTheFaceWithoutFeatures) {
    test::TestBench bench;
    const Texture* const face = Texture::Load("Avatars/default");
    const Texture* const crab = Texture::Load("Avatars/Crab");
    const AvatarStore store({{"Crab", crab}, {"Crab", nullptr}, {"ghost", nullptr}}, {"", face});
    EXPECT_EQ(store.GetSprite("Crab"), crab);
    for (const char* id : {"crab", "ghost", "", "unicorn"}) EXPECT_EQ(store.GetSprite(id), face) << id;
}

TEST_F(ProfileButtonsTest, TheSheetListsEverybodyAndATapChoosesWhoPlays) {
    Show({"Zoe", "anna", "Bob", "Anne-Charlotte M"});
    // Without a current child, the first becomes it.
    EXPECT_THAT(Names(), ElementsAre("Anne-Charlotte …", "Bob", "*Zoe", "anna"));
    EXPECT_THAT(bench.analytics->events, testing::Contains("Switch profile"));
    bench.Tap("anna");
    EXPECT_THAT(Names(), ElementsAre("Anne-Charlotte …", "Bob", "Zoe", "*anna"));
    EXPECT_EQ(family->list.Current()->Nickname(), "anna");
    // Whoever else follows the list hears it in its own order.
    EXPECT_EQ(family->Names(), "Zoe anna Bob Anne-Charlotte M");

    for (const ProfilePtr& child : std::vector(family->list.Profiles())) family->list.Remove(child);
    bench.RunFrames(2);
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_FALSE(bench.Sees("Who"));
}

TEST_F(ProfileButtonsTest, AnotherPictureShowsEverywhereAtOnce) {
    Show({"Zoe", "Bob"});
    SetAvatar(*family->list.Get("bob"), "moose");
    bench.Tap("Bob");
    EXPECT_EQ(PictureOf("Who/Avatar"), "moose");
    EXPECT_EQ(PictureOf("Figure/Picture"), "moose");

    bench.Tap("Edit");
    EXPECT_FALSE(bench.Sees("Bob"));
    EXPECT_TRUE(bench.Sees("moose/Highlight"));
    bench.Tap("panda");
    bench.RunFor(0.5f);
    EXPECT_TRUE(bench.Sees("panda/Highlight"));
    EXPECT_FALSE(bench.Sees("moose/Highlight"));
    EXPECT_EQ(GetEmoteId(*family->list.Get("bob")), "panda");
    EXPECT_EQ(PictureOf("Who/Avatar"), "panda");
    EXPECT_EQ(PictureOf("Figure/Picture"), "panda");

    // The first cross leads back to the list, and the second away.
    bench.Tap("Close");
    ASSERT_TRUE(bench.Sees("Bob"));
    EXPECT_EQ(PictureOf("Bob/Avatar"), "panda");
    bench.Tap("Zoe");
    bench.Tap("Edit");
    EXPECT_FALSE(bench.Sees("panda/Highlight"));
    bench.Tap("Close");
    bench.Tap("Close");
    bench.RunFor(0.5f);
    EXPECT_FALSE(bench.Sees("ProfileSheet"));
}

TEST_F(ProfileButtonsTest, APictureThatCannotBeSentStaysHereAndTheParentIsTold) {
    Show({"Zoe"});
    bench.Tap("Edit");
    family->failures["Zoe"] = AsExceptionPtr(IOError("no cloud"));
    bench.Tap("panda");
    ASSERT_TRUE(bench.RunUntil([this] { return bench.parent.QuestionCount() == 1; }, 1));
    bench.RunFor(0.5f);
    EXPECT_FALSE(bench.Sees("Busy"));
    EXPECT_EQ(bench.parent.Question().Text("title"), "Something went wrong");
    EXPECT_EQ(GetEmoteId(*family->list.Get("zoe")), "panda");
    EXPECT_EQ(PictureOf("Who/Avatar"), "panda");
    EXPECT_THAT(bench.TakeErrors(), testing::Not(IsEmpty()));
}

}  // namespace
