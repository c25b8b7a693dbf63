/*
 * Leads through name, age and picture with one step active at a time, then creates the child. The
 * input stays in the two fields and in avatarId until GoToNextStep collects it after the last
 * step. CreateProfile and CreateDefaultProfile are static coroutines that don't need the view;
 * both run their work through TryToGet, which shows the spinner, turns a failure into an alert and
 * then yields null. The result reaches listeners through OnProfileCreated, whose shared pointer
 * the callbacks copy.
 */
#include "hub/screens/profiles/ProfileCreateSceneView.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "engine/graphics/text/Utf8.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/Waits.h"
#include "engine/web/WebRequest.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/Extensions.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/profiles/ChangeChild.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "hub/screens/profiles/ProfileCreateAvatarButtonsView.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::IProfile;
using profiles::ProfilePtr;

namespace {

const SceneEntry entry{ProfileCreateSceneView::kScene, [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(Embed<ProfileCreateSceneView>("CreateProfile"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

// On their way into the game. They would offer nothing if they showed again.
constexpr std::string_view kDone[] = {"TovariFamilyIntro", "TovariFamilyLoginMenu", "TovariFamilyGameMenu"};

// Needs an existing manager, also in the tasks that run on after the scene has gone.
TovariFamilyManager& Manager() {
    return *TovariFamilyManager::Instance();
}

Stream<bool> RequestAlert(const std::string& titleKey, const std::string& messageKey,
                          const std::vector<std::string>& titleArguments = {}) {
    return UserChoiceDialogExtension::RequestAlert(*Manager().UserDialogManager,
                                                   Manager().LocalizeText(titleKey, titleArguments),
                                                   Manager().LocalizeText(messageKey), Manager().LocalizeText("ok"));
}

// Only a web error while the internet is out of reach is blamed on the connection. A web error
// with a working connection gets the general message, like all other failures.
Stream<bool> RequestFailureAlert(const std::exception_ptr& failure) {
    if (FindError<WebError>(failure) && !Manager().IsInternetReachable()) {
        return RequestAlert("not_connected_to_internet", "verify_internet_connection");
    }
    return RequestAlert("generic_error_unexpected_title", "generic_error_unexpected_message");
}

// Shows that the hub is busy, and says what went wrong. None then.
Task<ProfilePtr> TryToGet(std::function<Task<ProfilePtr>()> work) {
    // The address of work only serves to tell this request from others. It stays valid across the
    // waits, since the parameter lives as long as the coroutine.
    Subscription busy = Manager().Spinner->ShowFor(&work);
    const Task<ProfilePtr> child = work();
    const std::exception_ptr failure = co_await FailureOf(child);
    // The spinner goes before the alert comes, so that the hub doesn't look busy while the user
    // reads.
    busy.Cancel();
    if (!failure) co_return child.Result();
    Log::Exception(failure, "creating a child");
    // Waits for the user's answer, so callers get their null only after the alert is closed.
    co_await RequestFailureAlert(failure).First();
    co_return nullptr;
}

// Takes its arguments by value, because they are still needed after the first wait, when the
// caller's may be gone. The child is made with its name alone and gets picture and age in a second
// step. If that step fails, the child exists although the caller sees a failure.
Task<ProfilePtr> CreateChild(std::string name, std::optional<int> age, std::string avatarId) {
    const ProfilePtr child = co_await Manager().ProfileManager->SynchronizedCreate(name, {});
    const auto describe = [age, avatarId](IProfile& profile) {
        SetAvatar(profile, avatarId);
        if (age) SetAge(profile, *age);
    };
    co_await ChangeChild(Manager().ProfileManager.get(), child, describe);
    co_return child;
}

Task<ProfilePtr> FindOrCreateFirst() {
    // Has to come before the count, so that a child which the account has but this device doesn't
    // know yet is found instead of a second one being made.
    co_await Manager().ProfileManager->Synchronize({});
    if (Manager().ProfileManager->Count() > 0) {
        Log::Warning(
            "CreateProfile could not execute since current account already has a profile, returning it instead.");
        co_return Manager().ProfileManager->Profiles().front();
    }
    const std::string avatar = ListExtensions::GetRandomElement(Manager().AvatarContentBundle->Avatars()).Key();
    co_return co_await CreateChild(Manager().LocalizeText("default_child_profile_name"), {}, avatar);
}

// A press on a button also ends the editing, and the name is checked at both. The parent is told once.
void Explain(const std::string& titleKey, const std::string& messageKey, const std::vector<std::string>& name = {}) {
    if (Manager().UserDialogManager->RequestCount() == 0) RequestAlert(titleKey, messageKey, name).Add(Manager(), {});
}

// --- Looks

Node Step(std::string name, float width, Nodes children) {
    return Sheet(std::move(name), width, std::move(children))
        .Padding({48, 48, 56})
        .Offset({0, 40})
        .Or(Upright().At(kTop, {0, -76}).Width(367).Padding({36, 32, 48}));
}

// Changes the two sizes in a copy of the style and sets it whole, so the rest of the field's look
// stays.
void Enlarge(TextField& field) {
    TextFieldStyle style = field.Style();
    style.text.size = kTitle.size;
    style.text.uprightSize = kTitle.uprightSize;
    field.SetStyle(style);
}

// One after the other, from the left.
void HopInTurn(SceneObject& footer, float t) {
    // kSeconds has to equal the seconds given to Animate in Footer. The fifth animal starts at 4 *
    // 0.08 = 0.32 and lands at 0.70, just at the end; a sixth would be cut off in its hop.
    constexpr float kSeconds = 0.7f, kHop = 0.38f, kDelay = 0.08f;
    float start = 0;
    for (SceneObject* animal : footer.FindChild("Friends")->Children()) {
        // Clamped to 0 before an animal's turn and to 1 after it, where the sine is zero and it
        // stands still. At t = 0.5 the third one has (0.35 - 0.16) / 0.38 = 0.5 and is at the top,
        // 28 up.
        const float hop = Clamp01((t * kSeconds - start) / kHop);
        CanvasRect::Of(*animal).SetChildShift({0, 28 * std::sin(kPi * hop)});
        start += kDelay;
    }
}

}  // namespace

// clang-format off
Node ProfileCreateSceneView::Tree() {
    // Into(creationSteps) adds each step to the list, so their order here is the order in which
    // they are shown.
    constexpr TextStyle kQuestion = Type(FontFace::Title, 36, 24);
    return ScreenLayer("CreateProfile", {
        // Whoever asked is still there, behind.
        Stack("Ground").Clickable().Surface(),
        Seascape({.wide = 60, .upright = 40}, {
            Icon("Cloud1", "Hub/Cloud1").At({0.12f, 1}, {0, -24}).Pivot(kTopLeft).Size(170, 85).Or(Upright().Absent()),
        }),
        Footer(),
        Safe({
            Step("Name", 600, {
                Text("Title", kQuestion, "profile_name_title"),
                Text("Message", kBody, "profile_name_message"),
                Field("Nickname").Height(80).Or(Upright().Height(64)).Set<TextField>(Enlarge).Into(nameField),
                PrimaryButton("Next", "next").Height(72).Or(Upright().Height(56)).OnClick([this] { SetName(); }),
            }).Into(creationSteps),
            Step("Age", 600, {
                Text("Title", kQuestion, "profile_age_title"),
                NumberField("Years", 3).Into(ageField),
                PrimaryButton("Next", "next").Height(72).Or(Upright().Height(56)).OnClick([this] { SetAge(); }),
            }).Into(creationSteps),
            Step("Picture", 920, {
                Text("Title", kQuestion, "profile_avatar_title"),
                Embed<ProfileCreateAvatarButtonsView>("Avatars").Set<ProfileCreateAvatarButtonsView>([this](auto& view) {
                    // This step has no Next button: choosing a picture also finishes it.
                    view.onAvatarSelected.Add(*this, [this](const std::string& id) { SetAvatar(id); });
                }),
            }).Into(creationSteps),
            RoundButton("Back", Tone::Secondary, "Icons/Back", 64).At(kTopLeft, {16, -16}).Or(Upright().Size(52, 52))
                .OnClick([this] { Back(); }),
            Stack("Progress", {ProgressBar("Bar").At(kCenter, {0, 2}).Width(kAll - 32).Into(progressBar)})
                .Plate(kNamePlate).At(kTop, {0, -24}).Size(320, 48).Or(Upright().Offset({-38, -20}).Size(140, 44)),
            PaperButton("Skip", "skip").At(kTopRight, {-16, -20}).Size(180, 56)
                .Or(Upright().Offset({-8, -18}).Size(136, 48)).OnClick([this] { UseDefaultProfile(); })
                .Hidden().Into(skipButton),
            Stack("Fill").PassThrough().At(kTopRight).Size(0, 0).Into(fill),
        }),
    });
}

Node ProfileCreateSceneView::Footer() {
    Nodes friends;
    for (int i = 1; i <= 5; ++i) {
        friends.push_back(Stack(fmt::format("Friend{}", i), {Icon("Picture", fmt::format("Hub/Footer/Friend{}", i))})
            .Size(112, 112).Or(Upright().Size(68, 68)));
    }
    // HopInTurn looks up the row by the name "Friends" and moves its direct children, so neither
    // the name nor the nesting can change alone.
    return ShapedPicture("Footer", "Hub/Footer/Shore").At(kBottom).Size(kAll, 110).Or(Upright().Height(72)).Add({
        Row("Friends", {.gap = 40}, std::move(friends)).At(kBottom, {0, 16})
            .Or(Upright().Offset({0, 8}).Gap(2)),
    }).Animate(Play, {.seconds = 0.7f, .pose = HopInTurn}).Into(footerAnimation);
}
// clang-format on

void ProfileCreateSceneView::Start() {
    nameField->onSubmit.Add(*this, [this](const std::string&) { SetName(); });
    // The name is checked only when editing ends, because the check can open an alert. The age
    // check just colours the field and may run at each change.
    nameField->onEndEdit.Add(*this, [this](const std::string&) { ValidateNameInput(); });
    ageField->onSubmit.Add(*this, [this](const std::string&) { SetAge(); });
    ageField->onValueChanged.Add(*this, [this](const std::string&) { ValidateAgeInput(); });
    ScreenOrientationUtility::ForcePortrait();
    // The animals rest until GoToNextStep triggers them.
    footerAnimation->Stop();
    progressBar->SetRange(0, static_cast<float>(creationSteps.size()));
    ShowStep();
}

// Exactly one of the two is active after a call. The button starts hidden, so whoever wants it has
// to ask once the scene is loaded.
void ProfileCreateSceneView::EnableSkipOption(bool enableSkip) {
    skipButton->SetActive(enableSkip);
    fill->SetActive(!enableSkip);
}

void ProfileCreateSceneView::ShowStep() {
    for (int i = 0; i < std::ssize(creationSteps); ++i) creationSteps[i]->SetActive(i == currentStep);
    // Counts from one: with three steps the bar shows 1 of 3 at the start and is full at the
    // picture.
    progressBar->SetValue(static_cast<float>(currentStep + 1));
    // The picture step has no text field, so finding none is normal.
    if (auto* const field = creationSteps[currentStep]->GetComponentInChildren<TextField>()) field->Focus();
}

// From the first step the way depends on the scene that was loaded first. If it is one of kDone,
// going back to it makes no sense and the islands open; otherwise only this scene is unloaded.
void ProfileCreateSceneView::Back() {
    if (currentStep > 0) {
        --currentStep;
        ShowStep();
    } else if (std::ranges::count(kDone, Scenes::Loaded().front()->Name()) > 0) {
        Manager().GoToIslandsOverview();
    } else {
        Scenes::UnloadAsync(kScene);
    }
}

void ProfileCreateSceneView::GoToNextStep() {
    footerAnimation->SetTrigger(Play);
    if (currentStep + 1 < std::ssize(creationSteps)) {
        ++currentStep;
        return ShowStep();
    }
    const std::optional<int> age = ParseInt(ageField->Text());
    // The age is tested first, so that a missing one doesn't set the flag and block later tries.
    // After that, a second tap on a picture during the creation ends here and makes no second
    // child.
    if (!age || std::exchange(m_HasCreated, true)) return;
    CreateProfile(nameField->Text(), age, avatarId,
                  [view = Ref(*this), listeners = OnProfileCreated](const ProfilePtr& child) {
                      // The view may be gone by now, hence the check; the copied pointer keeps the
                      // listeners alive without it. A null child clears the flag, and the next tap
                      // on a picture tries again.
                      if (view) view->m_HasCreated = child != nullptr;
                      (*listeners)(child);
                  });
}

// --- The name

void ProfileCreateSceneView::SetName() {
    const std::string name = Unicode::Trim(nameField->Text());
    if (name.empty()) {
        Log::Info("attempted to submit empty nickname");
        // An empty name gets no alert, just the cursor again.
        return nameField->Focus();
    }
    if (!IsNameInvalid(name)) GoToNextStep();
}

void ProfileCreateSceneView::ValidateNameInput() {
    // The empty text is caught first. For other text the check isn't silent: it may open an alert.
    nameField->faulty = nameField->Text().empty() || IsNameInvalid(nameField->Text());
}

bool ProfileCreateSceneView::IsNameInvalid(const std::string& name) {
    constexpr int kMostLetters = 20;
    constexpr std::u32string_view kRefused = U"\\|!#$%&/()=?»«@£§€{}.-;'<>_,";
    for (const ProfilePtr& child : Manager().ProfileManager->Profiles()) {
        // Compares exactly, so "Ana" and "ana" can both exist.
        if (child->Nickname() != name) continue;
        Explain("profile-already-exists", "choose-a-uniques-name-to-continue-with-this-profile", {name});
        return true;
    }
    // The length counts UTF-16 units. Twenty plain letters pass, but an emoji often takes two
    // units, so ten of those already fill the name.
    if (name.empty() || Unicode::Utf16Length(name) > kMostLetters) return true;
    // Searched by whole characters, not by bytes: in UTF-8 "£" and "ã" end in the same byte, and a
    // search by bytes would refuse the letter.
    if (DecodeUtf8(name).find_first_of(kRefused) == std::u32string::npos) return false;
    Explain("invalid-name", "please-use-only-letters-and-numbers");
    return true;
}

// --- The age

void ProfileCreateSceneView::SetAge() {
    if (Unicode::Trim(ageField->Text()).empty()) Log::Info("Attempted to submit empty age");
    const std::optional<int> age = ParseInt(ageField->Text());
    // Both limits are allowed: with the default ones 1 and 115 pass, while 0, 116 and text that is
    // no number return to the field.
    if (age && *age >= minAge && *age <= maxAge) return GoToNextStep();
    // Ready for another number.
    ageField->Focus();
}

void ProfileCreateSceneView::ValidateAgeInput() {
    // Text that is no number leaves the mark as it was.
    if (const std::optional<int> age = ParseInt(ageField->Text())) ageField->faulty = *age < minAge || *age > maxAge;
}

// --- The picture, and the child

void ProfileCreateSceneView::SetAvatar(const std::string& id) {
    // Must be stored first, since GoToNextStep may start the creation, which reads it.
    avatarId = id;
    GoToNextStep();
}

void ProfileCreateSceneView::UseDefaultProfile() {
    // Takes only the listeners along, not the view, which may be gone when the child is ready.
    CreateDefaultProfile([listeners = OnProfileCreated](const ProfilePtr& child) {
        // Unlike the creation after the last step, a failure isn't passed on to the listeners
        // here, and no event is logged.
        if (!child) return;
        Manager().Analytics->LogEvent("Click Onboarding Skip Button",
                                      {{"app_name", Manager().Settings->tovariAppName}});
        (*listeners)(child);
    });
}

Task<> ProfileCreateSceneView::CreateProfile(std::string profileName, std::optional<int> age, std::string avatarId,
                                             Action onEndAction) {
    // Captures copies, so the work depends neither on the view nor on its fields.
    const auto create = [=] { return CreateChild(profileName, age, avatarId); };
    onEndAction(co_await TryToGet(create));
}

Task<> ProfileCreateSceneView::CreateDefaultProfile(Action onEndAction) {
    // A call during another creation waits until the spinner has gone. FindOrCreateFirst then
    // counts afresh and can return the child just made instead of adding one.
    co_await WaitUntil([] { return !Manager().Spinner->Visible(); });
    onEndAction(co_await TryToGet(FindOrCreateFirst));
}

}  // namespace hub
