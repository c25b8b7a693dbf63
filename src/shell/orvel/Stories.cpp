/*
 * Tells the two introductions, a storyboard that runs by the clock and a spoken movie, and leads
 * on from them. The skip button, Escape and the storyboard's last second all go through
 * Story::Finish, which hands over to the OnFinished of the story at hand. Both can end in
 * LoadFirstLevel, which prepares the first chapter and starts play.
 */
#include "shell/orvel/Stories.h"

#include <fmt/core.h>

#include "actions/Compose.h"
#include "board/animations/CinemaActions.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/LevelBank.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/Lettering.h"
#include "shell/orvel/ScMenuLevel.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using board::ActionAvatarSpeak;
using board::MthDecorAvatar;

constexpr Spot m_ButSkip{kBottomRight, {-90, 46}, 0, {140, 60}};

// The flag is static and outlives the scenes, so its starting value has to be put back on a reset.
const StaticReset reset{[] { ScIntroOrvelMovie::m_IsLaunchedFromProfile = true; }};

// Seven pictures of three seconds each, and then the first level.
class ScIntroOrvel final : public Story {
    static constexpr int kPictures = 7;
    static constexpr float kSecondsEach = 3;

    // Truncation gives picture 2 at 7.5 seconds; at 21 seconds the index reaches 7, one past the
    // last, and Update ends the story.
    int CurrentIndex() const { return TruncateToInt((Time::Now() - timeStart) / kSecondsEach); }

    void Start() override { timeStart = Time::Now(); }
    void OnFinished() override { LoadFirstLevel(); }

    void Update() override {
        if (CurrentIndex() >= kPictures) Finish();
        Story::Update();
    }

    void OnGUI() override {
        // The clock runs on while the scene is being left, so the index is held at the last
        // picture, 6.
        DrawStoryboard(std::min(CurrentIndex(), kPictures - 1));
        Menu::OnGUI();
    }

    float timeStart = 0;
};

actions::ActionPtr Say(const char* key) {
    const board::Speech speech{.key = key, .duration = 3, .top = GUIUtility::IpadScreen().y - 150, .border = 10};
    return actions::Make<ActionAvatarSpeak>(speech, ActionAvatarSpeak::Ends::WithText,
                                            ActionAvatarSpeak::Avatar::Hidden);
}

template <class Telling>
void Build(Scene& scene) {
    scene.CreateObject("Camera").AddComponent<Camera>();
    scene.CreateObject("Menu").AddComponent<Telling>();
}

const SceneEntry storyboard{"IntroOrvel", Build<ScIntroOrvel>};
const SceneEntry movie{ScIntroOrvelMovie::kScene, Build<ScIntroOrvelMovie>};

}  // namespace

void Story::Update() {
    // When InternalUpdate returns true, the press on the skip button is not looked at in that
    // frame.
    if (!InternalUpdate() && MouseFinger::TestButtonDown(RectOf(m_ButSkip))) Finish();
}

void Story::Finish() {
    // Once OnFinished has asked for another scene, further calls do nothing; Update may therefore
    // call this in every frame.
    if (!IsLeavingScene()) OnFinished();
}

void Story::LoadFirstLevel() {
    StartChapter_LL(*m_Services, 0);
    ScMenuLevel::ComputeMaxNbLevels(*m_Services);
    // When the bank has no filename for the first level, an empty name is passed on.
    profileContext->SetLevelToLoad(levels::LevelBank::GetSubLevelFilename(0, 0).value_or(""));
    // Leaving the level leads to the first chapter's map, not back into the story.
    sceneToLoadBackOnReturn = LevelMapScene(0);
    LoadScene("MathPlay");
}

void Story::DrawStoryboard(int index) const {
    GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), kInk);
    DrawPicture({}, fmt::format("Scenes/IntroOrvel/storyboard{}", index));
    // While the scene is being left the picture stays, but the button and its word go.
    if (IsLeavingScene()) return;
    DrawPicture(m_ButSkip, "Scenes/MathPlay/ButOK");
    DrawWords({m_ButSkip.anchor, m_ButSkip.offset + Vector2{0, 3}}, TextManager::Instance().Get("Skip"),
              {26, kPaper, 110});
}

void ScIntroOrvelMovie::Start() {
    MthDecorAvatar::GetInstance().Start();
    // The companion is heard through its text alone; its figure stays hidden.
    MthDecorAvatar::GetInstance().m_ShowAvatar = false;
    actionManager.Add(actions::Serie({actions::Wait(5), Say("Intro.IntroVideo"), Say("Intro.IntroVideo2")}));
}

void ScIntroOrvelMovie::FixedUpdate() {
    if (!IsLeavingScene()) actionManager.FixedUpdate();
    // Goes on while leaving, unlike the actions, which stop so that no new line begins.
    MthDecorAvatar::GetInstance().FixedUpdate();
}

void ScIntroOrvelMovie::OnGUI() {
    DrawStoryboard(1);
    Menu::OnGUI();
    MthDecorAvatar::GetInstance().OnGUI();
}

void ScIntroOrvelMovie::OnFinished() {
    // The speaker is a shared instance and not an object of this scene, so its text is taken down
    // by hand.
    MthDecorAvatar::GetInstance().HideText();
    // LoadLevelMap opens the map of the current island, the one that the boat was pressed on.
    m_IsLaunchedFromProfile ? LoadFirstLevel() : LoadLevelMap();
}

}  // namespace shell
