/*
 * Tests the profile views one by one, without the scenes that use them. Shown mounts a single view
 * on a stage, makes it visible and waits half a second; the tests then feed it data and tap its
 * buttons. Several record the callbacks as text, so that one comparison covers both content and
 * order. The avatar tests lean on the order of the pictures in ProfileAvatarBundle, which runs
 * from chicken at 0 to dragon at 22.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileEditorView.h"
#include "accounts/profiles/ProfileMultiList.h"
#include "accounts/profiles/ProfileSelectorView.h"
#include "accounts/profiles/ViewHelpers.h"
#include "accounts/status/ClassCodeDialog.h"
#include "accounts/support/SchoolStage.h"
#include "engine/graphics/Texture.h"
#include "framework/kit/Kit.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace framework::kit;
using test::SchoolStage;
using testing::ElementsAre;

void BindAvatars(Container& container) {
    container.BindInstance(std::make_shared<ProfileAvatarBundle>());
}

template <class View>
struct Shown {
    explicit Shown(const Node& node)
        : stage({Layer("Screen", depth::kHostScreen, {Node(node).Into(view)})}, BindAvatars) {
        view->SetVisible(true);
        stage.RunFor(0.5f);
    }

    // Has to stand above stage: its initializer passes this Ref to Into, and members are built in
    // the order of their declaration.
    Ref<View> view;
    SchoolStage stage;
};

TEST(ProfileAvatarBundle, KnowsItsPicturesByNameAndNeverGuessesOne) {
    const ProfileAvatarBundle bundle;
    ASSERT_EQ(bundle.Count(), 23);
    for (const Texture* avatar : bundle.Avatars()) EXPECT_EQ(bundle.GetAvatar(avatar->Name()), avatar);
    EXPECT_EQ(bundle.GetAvatarIndex("panda"), 7);
    // An unknown name gives index 0, the same as chicken, so the index can't tell whether a
    // picture exists. GetAvatar can, with its nullptr.
    EXPECT_EQ(bundle.GetAvatarIndex("unicorn"), 0);
    EXPECT_EQ(bundle.GetAvatar("unicorn"), nullptr);
    EXPECT_THROW(bundle.GetAvatarAt(23), ArgumentError);
    ProfileAvatarBundle empty;
    empty.avatarSprites.clear();
    EXPECT_THROW(empty.AvatarDefault(), ArgumentError);
    EXPECT_THROW(empty.GetRandomAvatar(), ArgumentError);
}

TEST(ProfileEditor, HandsOverACleanNameAndNeverABlankOne) {
    Shown<ProfileEditorView> editor(Embed<ProfileEditorView>("Editor"));
    std::vector<std::string> heard;
    editor.view->onValidate.Add(editor.stage,
                                [&](const IProfileView& view) { heard.push_back("ok:" + view.Profile().name); });
    editor.view->onClose.Add(editor.stage, [&](const IProfileView&) { heard.push_back("close"); });
    // The first comes out trimmed and with single spaces inside, the second is not reported at
    // all.
    for (const char* typed : {"  Anne   Li ", "   "}) {
        editor.stage.Type("Name", typed);
        editor.stage.PressKey(Key::Return);
    }
    EXPECT_THAT(heard, ElementsAre("ok:Anne Li"));

    // Now closing validates too, if the name isn't blank: Bo is reported before close, the spaces
    // give close alone. Closing hides the view, so each round shows it again.
    editor.view->validateOnClose = true;
    for (const char* typed : {"   ", "Bo"}) {
        editor.view->SetVisible(true);
        editor.stage.RunFor(0.5f);
        editor.stage.Type("Name", typed);
        editor.stage.Tap("Close");
        editor.stage.RunFor(0.5f);
    }
    EXPECT_THAT(heard, ElementsAre("ok:Anne Li", "close", "ok:Bo", "close"));
}

TEST(ProfileEditor, LeafsThroughTheAvatarsRoundAndRound) {
    Shown<ProfileEditorView> editor(Embed<ProfileEditorView>("Editor"));
    const ProfileAvatarBundle bundle;
    // Starts at the last of 23. Next goes from 22 to 0 and 1, then Previous goes back over 0 to 22
    // and 21.
    editor.view->SetProfile({.name = "Bo", .avatar = bundle.GetAvatarAt(22)});
    std::string seen;
    for (const char* arrow : {"Next", "Next", "Previous", "Previous", "Previous"}) {
        editor.stage.Tap(arrow);
        seen += editor.view->Profile().avatar->Name() + " ";
    }
    EXPECT_EQ(seen, "chicken pumpkin chicken dragon strawberry ");
    // One that another version of the game has.
    editor.view->SetProfile({.avatar = Texture::Load("Icons/Tick")});
    // A picture that isn't in the bundle becomes the first one.
    EXPECT_EQ(editor.view->Profile().avatar->Name(), "chicken");
}

// With the keys alone: Return presses what the ring is on, and doesn't validate as well.
TEST(ProfileEditor, CanBeUsedWithoutAPointer) {
    Ref<ProfileEditorView> view;
    SchoolStage stage({Embed<ProfileEditorView>("Editor").Into(view), FocusRing::Layer()}, BindAvatars);
    view->SetProfile({.name = "Bo", .avatar = ProfileAvatarBundle().GetAvatarAt(0)});
    view->SetVisible(true);
    stage.RunFor(0.5f);
    int validations = 0;
    view->onValidate.Add(stage, [&](const IProfileView&) { ++validations; });
    auto& ring = *Scenes::FindComponent<FocusRing>();
    const auto goTo = [&](std::string_view name) {
        // Tabs until the ring is on the object of that name, at most nine times, then presses
        // Return wherever it is. Target is tested first because it can be null while the ring is
        // on nothing.
        for (int steps = 0; steps < 9 && !(ring.Target() && ring.Target()->Object().Name() == name); ++steps) {
            stage.PressKey(Key::Tab);
        }
        stage.PressKey(Key::Return);
    };
    goTo("Next");
    EXPECT_EQ(view->Profile().avatar->Name(), "pumpkin");
    EXPECT_EQ(validations, 0);
    goTo("Validate");
    EXPECT_EQ(validations, 1);
}

TEST(ProfileSelector, LeafsThroughItsProfilesAndTellsWhoIsMeant) {
    Shown<ProfileSelectorView> selector(Embed<ProfileSelectorView>("Selector").At(kCenter).Size(400, 440));
    std::string heard;
    selector.view->onProfileSelected.Add(selector.stage, [&](const std::string& id) { heard += id + " "; });
    selector.view->onProfileLaunched.Add(selector.stage, [&](const std::string& id) { heard += "go:" + id + " "; });
    const auto sees = [&](const char* part) { return selector.stage.Sees(part); };
    // With nobody to launch this does nothing: heard starts with c below.
    selector.view->OnLaunch();
    EXPECT_FALSE(sees("Launch") || sees("Next") || sees("Avatar") || sees("Name"));
    EXPECT_THROW(selector.view->ProfileId(), ArgumentError);

    selector.view->Populate({{.id = "a"}});
    selector.stage.RunFrames();
    EXPECT_TRUE(sees("Launch") && !sees("Next"));
    // Given as b, a, c, the profiles stand as a, b, c, and a is the one shown. Previous wraps to
    // c, Next leads back to a and on to b. Populate itself reports no selection.
    selector.view->Populate({{.id = "b"}, {.id = "a", .name = "Ada"}, {.id = "c"}});
    EXPECT_EQ(selector.view->Profiles().front().name, "Ada");
    for (const char* button : {"Previous", "Next", "Next", "Launch"}) selector.stage.Tap(button);
    EXPECT_EQ(heard, "c a b go:b ");

    selector.view->RemoveProfile("b");
    EXPECT_EQ(selector.view->ProfileId(), "a");
    EXPECT_THROW(selector.view->SelectProfile("b"), ArgumentError);
    EXPECT_THROW(selector.view->SelectProfile(-1), ArgumentError);
    selector.view->RemoveAllProfiles();
    EXPECT_THROW(selector.view->ProfileId(), ArgumentError);
}

TEST(ProfileClasses, ShowsALineForEachAndScrollsInWholeOnes) {
    Shown<ClassesListDialogView> classes(Embed<ClassesListDialogView>("Classes"));
    const auto& bar = *classes.view->Object().GetComponentInChildren<Scrollbar>();
    // Pairs of lines and scroll steps. They fit the count less 4, but not below 0: 5 gives 1 and 9
    // gives 5.
    for (const auto& [count, steps] : {std::pair{0, 0}, {1, 0}, {5, 1}, {9, 5}}) {
        ProfileViewData data;
        for (int i = 0; i < count; ++i) data.groups.emplace_back("", std::to_string(i), "");
        classes.view->SetProfile(data);
        classes.stage.RunFrames();
        // An exact count, so the lines of the round before must be gone.
        EXPECT_EQ(classes.view->Object().GetComponentsInChildren<GroupView>().size(), count);
        EXPECT_EQ(bar.numberOfSteps, steps);
    }
}

TEST(ProfileMultiList, TakesAndLosesSingleStudents) {
    Shown<ProfileMultiList> list(Embed<ProfileMultiList>("List").At(kCenter).Size(600, 600));
    const auto student = [](const char* name, const char* className) {
        return ProfileViewData{.id = name, .name = name, .groups = {{"", className, ""}}};
    };
    const auto rows = [&] {
        std::string names;
        for (const auto* row : list.view->ProfileItems()) names += row->Profile().name + " ";
        return names;
    };
    list.view->Populate({student("Ada", "3A"), student("Bob", "3B")});
    list.view->CreateProfileItem(student("Cem", "3A"));
    // Goes into the class that isn't open: the rows show 3A, but the list still knows Dora, which
    // is why her id is refused below even for 3A.
    list.view->CreateProfileItem(student("Dora", "3B"));
    EXPECT_EQ(rows(), "Ada Cem ");
    EXPECT_EQ(list.view->GetProfileItem("Cem").Profile().name, "Cem");
    EXPECT_THROW(list.view->CreateProfileItem(student("Dora", "3A")), ArgumentError);

    list.view->RemoveProfileItem("Ada");
    list.stage.RunFrames();
    EXPECT_EQ(rows(), "Cem ");
    // Counts across the classes: Bob, Cem and Dora.
    EXPECT_EQ(list.view->Profiles().size(), 3);
    EXPECT_THROW(list.view->RemoveProfileItem("Ada"), ArgumentError);
}

TEST(ViewSwitcher, ShowsAndHidesItsViewButNotAtTheEndOfADrag) {
    Ref<Button> button;
    Ref<ProfileNameView> name;
    SchoolStage stage({Layer(
        "Screen", depth::kHostScreen,
        {PrimaryButton("Switch", "").At(kCenter).Into(button), Embed<ProfileNameView>("Name").At(kTop).Into(name)})});
    auto& switcher = name->Object().AddComponent<ViewSwitcher>();
    // Set after AddComponent, so the frames that follow give the switcher time to take up the
    // button.
    switcher.button = button;
    stage.RunFrames(2);
    // Compares before and after, so it doesn't matter whether the view starts out visible.
    const auto switches = [&] {
        const bool before = name->Visible();
        stage.Tap("Switch");
        return name->Visible() != before;
    };
    EXPECT_TRUE(switches());
    switcher.OnBeginDrag();
    // The release at the end of a drag can count as a click too, so a tap between begin and end is
    // ignored.
    EXPECT_FALSE(switches());
    switcher.OnEndDrag();
    EXPECT_TRUE(switches());
}

}  // namespace
