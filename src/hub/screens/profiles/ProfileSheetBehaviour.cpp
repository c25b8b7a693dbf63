/*
 * Builds the sheet on which a child is chosen or given another picture, and keeps it in step with
 * the profile manager. Start subscribes to the manager's states, and OnNext answers each one with
 * new tiles, the scrolling name and the right figure. Two Animator parameters steer what is seen:
 * IsVisible runs the fade both ways, and Emote picks the figure. The list and the editor take
 * turns inside the panel. A new picture is saved by coroutines that first ask the manager for the
 * child and then change it.
 */
#include "hub/screens/profiles/ProfileSheetBehaviour.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/canvas/CanvasGroup.h"
#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/profiles/ChangeChild.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarSelectView.h"
#include "hub/screens/profiles/ProfileLaunchpadButton.h"
#include "hub/screens/widgets/LaunchpadConfetti.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfileManagerStatePtr;
using profiles::ProfilePtr;

namespace {

// The position of a word is the number given to the Animator, and the first is the fallback. Each
// word is both the id that is matched and the last part of a picture's path, so a new figure needs
// a picture of the same name.
constexpr const char* kFigures[] = {"astronaut", "chicken", "pumpkin", "sheep", "reindeer", "Crab",
                                    "moose",     "robot",   "panda",   "pizza", "turkey"};

TovariFamilyManager& Manager() {
    return *TovariFamilyManager::Instance();
}

std::string EmoteOf(const ProfilePtr& profile) {
    return profile ? GetEmoteId(*profile) : "";
}

// --- The figure, which hops when it comes, and then breathes

void Hop(SceneObject& figure, float t) {
    // The sine is 0 at both ends and 1 at t = 0.5, so the figure is shifted by 24 units at most
    // and lands where it began.
    CanvasRect::Of(figure).SetChildShift({0, 24 * std::sin(kPi * t)});
}

void Breathe(Picture& figure, float t) {
    // The height goes from 1 to 1.02 at t = 0.5 and back to 1, so the loop closes without a jump.
    // The pivot near the feet keeps them on the ground meanwhile.
    figure.Object().m_LocalScale.y = 1 + 0.01f * (1 - std::cos(2 * kPi * t));
}

Node Figure() {
    constexpr Vector2 kFeet{0.5f, 0.04f};
    Node picture = Icon("Picture", "Avatars/Figures/astronaut").Pivot(kFeet).Do(Blink);
    Node figure = Stack("Figure", {picture}).Animate("hop", {.seconds = 0.3f, .pose = Hop});
    // All the poses share this number, so whichever one is playing knows which picture stands
    // there now. It begins at 0 because the icon above already shows the first figure.
    const auto shown = std::make_shared<int>(0);
    for (int i = 0; i < std::ssize(kFigures); ++i) {
        const auto pose = [i, shown](SceneObject& object, float t) {
            Picture& avatar = Node::Get<Picture>(object, "Picture");
            Breathe(avatar, t);
            // The pose runs again and again, but the picture must change and the hop begin only
            // once. Going from 0 to 3, the first call stores 3, loads the sheep and triggers the
            // hop; the next ones find 3 and leave here.
            if (std::exchange(*shown, i) == i) return;
            avatar.SetPicture(std::string("Avatars/Figures/") + kFigures[i]);
            Node::Get<Animator>(object).SetTrigger("hop");
        };
        // The name joins the parameter and the number, so "emote.3" belongs to SetInteger(Emote,
        // 3).
        figure.Animate(fmt::format("{}.{}", ProfileSheetBehaviour::Emote, i),
                       {.seconds = 2.4f, .pose = pose, .loops = true});
    }
    return figure;
}

// --- The sheet, which rises as it fades in, and goes a little faster than it comes

void Rise(SceneObject& sheet, float t) {
    const bool comes = Node::Get<Animator>(sheet).GetBool(ProfileSheetBehaviour::IsVisible);
    // On the way out t falls from 1 to 0. At 0.6 the sheet is at 1 - 0.4 * 1.5 = 0.4, and it is
    // gone at a third; max keeps the alpha from going below 0 for the rest.
    const float shown = comes ? t : std::max(0.0f, 1 - (1 - t) * 1.5f);
    CanvasGroup& group = Node::Get<CanvasGroup>(sheet);
    group.alpha = shown;
    // A closing sheet stops catching taps at once, not only when it has faded.
    group.blocksRaycasts = comes;
    CanvasRect::Of(*sheet.FindChild("Rising")).SetChildShift({0, -120 * (1 - shown)});
}

Node Confetti(int number, Vector2 corner, Vector2 wide, Vector2 upright, float size) {
    return Icon("Confetti", fmt::format("Hub/Confetti{}", number))
        .At(corner, wide)
        .Size(size, size)
        .Or(Upright().Offset(upright).Size(size * 0.7f, size * 0.7f));
}

Node Stage() {
    // clang-format off
    return Stack("Stage", {
        Stack("Sun").Plate({"Kit/Disc", {}, Color::FromHex(0xffda8c)}).At(kCenter, {0, -12}).Size(Percent(94), Percent(94)),
        Stack("Confetti", {
            Confetti(1, kTopLeft, {-50, -90}, {-26, -60}, 40),
            Confetti(2, kTopLeft, {10, -10}, {8, -4}, 36),
            Confetti(3, kTopRight, {0, -20}, {0, -10}, 40),
            Confetti(4, kRight, {56, 20}, {28, 20}, 36),
            Confetti(5, kLeft, {-60, -70}, {-30, -50}, 36),
        }).With<LaunchpadConfetti>(),
    }).At(kBottom, {0, 292}).Size(400, 400).Or(Upright().Offset({0, 336}).Size(260, 260));
    // clang-format on
}

}  // namespace

// clang-format off
Node ProfileSheetBehaviour::Tree() {
    constexpr TextStyle kHeading = Type(FontFace::Title, 28, 22);
    // Another of the maker's apps may have added more children than fit.
    Node children = Grid("Profiles", {.padding = {8, 8, 0}, .gap = 16, .cell = {144, 168}})
        .Or(Upright().AsGrid({.padding = {6, 6, 0}, .gap = 8, .cell = {100, 120}}));
    // The editor fills the panel and begins hidden. OpenProfileEdit and Close must switch it and
    // the list together, or both would show at once or neither.
    Node panel = Column("Panel", {.padding = {56, 32, 56}, .gap = 4, .align = kTop}, {
        Text("Title", kHeading, "who_plays_title").Height(40).Or(Upright().Height(32)),
        Scroll("List", children.Into(profileButtons)).Add({ScrollBar().Or(Upright().Offset({0, 0}))}).Into(profileList),
        Column("Editor", {.gap = 8, .align = kTop}, {
            Text("Heading", kHeading, "profile_avatar_title").Height(40).Or(Upright().Height(32)),
            Stack("Picker").Width(660).Or(Upright().Width(kAll)).Into(avatarPicker),
        }).Plate({{}, {}, kPaper}).Fill({44, 32, 60, 32}).Or(Upright().Fill({36, 24, 64, 24}).Gap(12))
          .Hidden().Into(editProfilePanel),
    }).Plate(kSheet).At(kBottom, {0, -40}).Size(960, 360)
      .Or(Upright().Padding({40, 10, 64}).Gap(2).Size(367, 400));

    // The pool size is set while the tree is built, because the scroller reads it only in its
    // Start. What stands under "Rising" is what Rise moves; the ground, the names and the Close
    // button only fade. The alpha begins at 0 so that nothing shows before the first pose.
    return Stack("ProfileSheet", {
        Stack("Ground").Plate({"Hub/Dusk"}).Clickable().Surface(),
        Embed<ProfileNameScroller>("Names").At(kBottom, {0, 480}).Size(kAll, 170)
            .Or(Upright().Offset({0, 556}).Size(kAll, 100))
            .Set<ProfileNameScroller>([](ProfileNameScroller& names) { names.poolSize = 8; }).Into(profileNameScroller),
        Stack("Rising", {
            Stage(),
            panel,
            Figure().At(kBottom, {0, 282}).Size(400, 400).Or(Upright().Offset({0, 330}).Size(260, 260))
                .PassThrough().Into(avatarAnimator),
            RoundButton("Edit", Tone::Primary, "Icons/Edit", 64).At(kBottom, {176, 318})
                .Or(Upright().Offset({124, 356}).Size(52, 52)).OnClick([this] { OpenProfileEdit(); }),
        }),
        RoundButton("Close", Tone::Paper, "Icons/Close", 64).At(kTopRight, {-16, -16}).Or(Upright().Size(52, 52))
            .OnClick([this] { Close(); }),
    }).Fill().Alpha(0).Animate(std::string(IsVisible), {
        .seconds = 0.3f, .pose = Rise, .easing = Easing::QuadEaseOut,
        .onEnd = [this] { SwitchOffWhenClosed(); }});
}
// clang-format on

int ProfileSheetBehaviour::GetIndexFromEmote(std::string_view emoteId) {
    // The match is exact: "sheep" gives 3, and an id that is not in the list gives 0. The result
    // is thus always a number for which Figure has an animation.
    const auto found = std::ranges::find(kFigures, emoteId);
    return found == std::end(kFigures) ? 0 : static_cast<int>(found - std::begin(kFigures));
}

void ProfileSheetBehaviour::Start() {
    // Subscribes before it asks for the synchronisation, so that a state which that brings is
    // heard. An error only goes to the log, and the tiles stay as they were.
    Manager().ProfileManager->States().Add(
        *this, [this](const ProfileManagerStatePtr& state) { OnNext(state); },
        [](std::exception_ptr error) { Log::Exception(error, "the list of children"); });
    Manager().ProfileManager->Synchronize({});
}

void ProfileSheetBehaviour::OnNext(const ProfileManagerStatePtr& state) {
    for (SceneObject* button : profileButtons->Children()) button->Destroy();
    // A copy, since the others who hear the state count on its order.
    auto children = state->profiles;
    // The state names the current child by id. If no child has it, the selection becomes null, the
    // scrolling name empty and the figure number 0. This must come before the sort below, which
    // would leave the iterator pointing at some other child.
    const auto current = std::ranges::find(children, state->current, &profiles::Profile::Id);
    currentlySelectedProfile = current != children.end() ? *current : nullptr;
    profileNameScroller->SetName(currentlySelectedProfile ? currentlySelectedProfile->Nickname() : "");
    avatarAnimator->SetInteger(Emote, GetIndexFromEmote(EmoteOf(currentlySelectedProfile)));

    // Children with the same nickname keep the order they had in the state, so their tiles do not
    // change places from one state to the next without cause.
    std::ranges::stable_sort(children, {}, &profiles::Profile::Nickname);
    for (const ProfilePtr child : children) {
        SceneObject& object = Mount(Embed<ProfileLaunchpadButton>(child->Nickname()), *profileButtons);
        auto& button = Node::Get<ProfileLaunchpadButton>(object);
        // Comparing the pointers is enough, since the selected one was taken from this same list.
        button.SetProfile(child, child == currentlySelectedProfile);
        // The action holds the child itself and nothing of the sheet, so it does not depend on the
        // list that ends with this call.
        button.setOnClickListener([child] { Manager().ProfileManager->SetCurrent(child); });
    }
}

void ProfileSheetBehaviour::OpenProfileEdit() {
    editProfilePanel->SetActive(true);
    profileList->SetActive(false);
    ShowAvatars();
    Manager().Analytics->LogEvent("Click Edit Child Profile Avatar");
    // Nobody waits for this task. The next line sets the figure from what is known now, and the
    // task sets it once more when it is done.
    if (EmoteOf(currentlySelectedProfile).empty()) SetAvatarToDefault();
    avatarAnimator->SetInteger(Emote, GetIndexFromEmote(EmoteOf(currentlySelectedProfile)));
}

// The view marks the picture of the child who is current when it starts.
void ProfileSheetBehaviour::ShowAvatars() {
    // The current child may have changed since the last opening, so the view is made anew each
    // time instead of being shown again.
    for (SceneObject* earlier : avatarPicker->Children()) earlier->Destroy();
    SceneObject& avatars = Mount(Embed<AvatarSelectView>("Avatars"), *avatarPicker);
    Node::Get<AvatarSelectView>(avatars).onAvatarSelected.Add(*this,
                                                              [this](const std::string& id) { SetProfileAvatar(id); });
}

// The id is taken by value because the coroutine goes on after the caller's string may be gone.
Task<> ProfileSheetBehaviour::SetProfileAvatar(std::string emoteId) {
    // Held until the coroutine ends, so the spinner also covers the early way out and the wait for
    // the default.
    const Subscription busy = Manager().Spinner->ShowFor(this);
    const ProfilePtr child = SelectedChild();
    if (!child || emoteId.empty()) {
        Log::Warning("tried setting emote, but no profile or emote set. emote=" + emoteId +
                     ". Setting avatar to default");
        co_return co_await SetAvatarToDefault();
    }
    try {
        const auto change = [emoteId](profiles::IProfile& profile) { SetAvatar(profile, emoteId); };
        co_await ChangeChild(Manager().ProfileManager.get(), child, change);
    } catch (const Error& error) {
        // A failed change is logged and then told to the user, the general words first and the
        // error's own after them. Only Error is caught; other exceptions leave through the task.
        Log::Exception(std::current_exception(), "the picture of a child");
        const std::string message = Manager().LocalizeText("generic_error_unexpected_message") + " " + error.what();
        UserChoiceDialogExtension::RequestAlert(*Manager().UserDialogManager,
                                                Manager().LocalizeText("generic_error_unexpected_title"), message,
                                                Manager().LocalizeText("ok"))
            .Add(Manager(), {});
    }
    avatarAnimator->SetInteger(Emote, GetIndexFromEmote(emoteId));
}

// There are three cases: a child with a picture has it taken away, one without is only
// synchronised, and with nobody selected nothing is saved. The figure is set in all three, and is
// number 0 for nobody.
Task<> ProfileSheetBehaviour::SetAvatarToDefault() {
    const ProfilePtr child = SelectedChild();
    if (child && !GetEmoteId(*child).empty()) {
        const auto change = [](profiles::IProfile& profile) { SetAvatar(profile, ""); };
        co_await ChangeChild(Manager().ProfileManager.get(), child, change);
    } else if (child) {
        // One without a picture may have got one on another device.
        co_await Manager().ProfileManager->Synchronize(child, {});
    }
    avatarAnimator->SetInteger(Emote, GetIndexFromEmote(EmoteOf(child)));
}

// The state only has a copy of it.
ProfilePtr ProfileSheetBehaviour::SelectedChild() const {
    // Null when nobody is selected, so callers have to test the result before they use it.
    return currentlySelectedProfile ? Manager().ProfileManager->Get(currentlySelectedProfile->Id()) : nullptr;
}

void ProfileSheetBehaviour::Close() {
    // One step for each press: with the editor open, the first press brings back the list and the
    // second starts the fade.
    if (editProfilePanel->IsActiveSelf()) {
        editProfilePanel->SetActive(false);
        profileList->SetActive(true);
    } else {
        // This only starts the fade. The object has to stay on until that ends, or there would be
        // nothing left to animate.
        Node::Get<Animator>(Object()).SetBool(IsVisible, false);
    }
}

void ProfileSheetBehaviour::SwitchOffWhenClosed() {
    // The end of the animation is also reported when the sheet has risen. Without this test it
    // would switch itself off as soon as it was open.
    if (!Node::Get<Animator>(Object()).GetBool(IsVisible)) Object().SetActive(false);
}

}  // namespace hub
