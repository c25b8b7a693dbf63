#include <optional>

#include "actions/ActionShowText.h"
#include "board/SkelkTextureUtility.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/AudioManager.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/LevelBank.h"
#include "shell/menus/ChapterChoice.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// In seconds.
constexpr float kStartDuration = 1;
constexpr float m_ForestMoveDuration = 1.2f;
constexpr float m_HaloAppearsDuration = 0.25f;
constexpr float m_EyesBeforeAppearsDuration = 1;
constexpr float m_EyesAppearsDuration = 2;
constexpr float m_BoxDisappearsDuration = 1;
constexpr float m_DisplayTextDuration = 8;
constexpr float m_DisplaySkipBtnDelay = 2.5f;
constexpr float m_FadeToBlackDuration = 1;

constexpr float kForestOpening = 0.3f;  // Of its height.
constexpr float kLowestFramedScreen = 576;
constexpr int kFontSize = 3;
constexpr const char* kGoal = "Goal.YouMust";

// What comes before the very first level: leaves part, two eyes look out of the box, and a sentence tells the goal.
// Left alone it starts the level after a quarter of a minute; its button and Escape cut that short.
class IntroLevel1Menu final : public Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
    }

private:
    enum class State { Start, ForestMove, HaloAppears, EyesAppears, DisapearBox, DisplayText, FadeOut, LoadingScene };

    void Start() override;
    void Update() override;
    void OnGUI() override;

    GUITexture& AddPicture(const std::string& name, float z);
    void RunStep();
    void Enter(State state);
    void StartSentence();
    void CreateNextButton();
    void LoadFirstLevel();
    void DrawForest() const;
    float Elapsed() const { return Time::Now() - m_TimeStart; }

    Container* m_Services = nullptr;
    State m_CurState = State::Start;
    float m_TimeStart = 0;
    float m_ForestOpen = 0;
    float m_FadeAlpha = 0;
    Ref<GUITexture> m_Background;
    Ref<GUITexture> m_Halo;
    Ref<GUITexture> m_Eyes;
    ButtonPtr m_ButNext;
    std::optional<actions::ActionShowText> m_ActionShowText;
};

void IntroLevel1Menu::Start() {
    m_Background = AddPicture("Background", 0);
    m_Halo = AddPicture("Halo", 1);
    m_Eyes = AddPicture("BoxEyes", 2);
    m_Halo->SetEnabled(false);
    m_Eyes->SetEnabled(false);
    Enter(State::Start);
    AudioManager::PlayMusic(FindChapterMusic(0));
}

GUITexture& IntroLevel1Menu::AddPicture(const std::string& name, float z) {
    SceneObject& object = Object().CreateChild(name);
    object.m_LocalPosition = {0.5f, 0.5f, z};
    return GUITexture::AddTo(object, Texture::Load("Scenes/IntroLevel1/" + name), {});
}

void IntroLevel1Menu::Update() {
    // As wide as the window, which crops them.
    m_Background->pixelInset = m_Halo->pixelInset = m_Eyes->pixelInset =
        Rect::Around({}, Scale(GUIUtility::RefScreen, GUIUtility::GetZoomScreen()));
    if (IsUserTriggersBack() && m_CurState < State::FadeOut) Enter(State::FadeOut);
    RunStep();
    ButtonManager::Instance().Update();
}

void IntroLevel1Menu::RunStep() {
    switch (m_CurState) {
    case State::Start:
        if (Elapsed() > kStartDuration) Enter(State::ForestMove);
        return;
    case State::ForestMove:
        m_ForestOpen = Clamp01(Elapsed() / m_ForestMoveDuration);
        if (Elapsed() > m_ForestMoveDuration) Enter(State::HaloAppears);
        return;
    case State::HaloAppears:
        m_Halo->SetEnabled(true);
        m_Halo->color.a = Elapsed() / m_HaloAppearsDuration;
        if (Elapsed() > m_HaloAppearsDuration) Enter(State::EyesAppears);
        return;
    case State::EyesAppears:
        m_Eyes->SetEnabled(Elapsed() > m_EyesBeforeAppearsDuration);
        if (Elapsed() > m_EyesBeforeAppearsDuration + m_EyesAppearsDuration) Enter(State::DisapearBox);
        return;
    case State::DisapearBox:
        m_Eyes->SetEnabled(false);
        m_Halo->color.a = 1 - Elapsed() / m_BoxDisappearsDuration;
        if (Elapsed() > m_BoxDisappearsDuration) Enter(State::DisplayText);
        return;
    case State::DisplayText:
        if (!m_ButNext && Elapsed() > m_DisplaySkipBtnDelay) CreateNextButton();
        if (Elapsed() > m_DisplayTextDuration) Enter(State::FadeOut);
        return;
    case State::FadeOut:
        m_FadeAlpha = Clamp01(m_FadeAlpha + Time::DeltaTime() / m_FadeToBlackDuration);
        if (Elapsed() > m_FadeToBlackDuration) LoadFirstLevel();
        return;
    case State::LoadingScene: return;
    }
}

void IntroLevel1Menu::Enter(State state) {
    m_CurState = state;
    m_TimeStart = Time::Now();
    if (state == State::DisplayText) StartSentence();
}

void IntroLevel1Menu::StartSentence() {
    const Vector2 screen = GUIUtility::IpadScreen();
    const Vector2 pixels = FontManager::GetFontTitle(kFontSize).label.CalcSize(TextManager::Instance().Get(kGoal));
    // A pixel more, or rounding could wrap its last word.
    Vector2 size = GUIUtility::AdaptScreenToIpad(pixels + Vector2{1, 0});
    if (const float widest = 0.9f * screen.x; size.x > widest) size = {widest, 2 * size.y};

    m_ActionShowText.emplace(Rect::Around({screen.x / 2, screen.y / 4}, size), FontManager::Type::Title, kFontSize,
                             kGoal, m_DisplayTextDuration, Color::Black(), actions::Reveal::LetterByLetter);
    m_ActionShowText->m_CenterInRect = false;
    m_ActionShowText->m_NbLetterPerSec = 20;
    m_ActionShowText->StartAction();
}

void IntroLevel1Menu::CreateNextButton() {
    const Texture* const picture = Texture::Load("Images/MenuWin2/BtnSuivant");
    m_ButNext = std::make_shared<CVButton>("introNext", Vector2{0.85f, 0.8f}, SizeOf(picture), picture);
    m_ButNext->InputDown.Add(*this, [this] { Enter(State::FadeOut); });
    ButtonManager::Instance().AddButton(m_ButNext);
}

void IntroLevel1Menu::LoadFirstLevel() {
    Enter(State::LoadingScene);
    // A broken chapter must not leave the child before a black screen.
    const bool isThere = Guarded("opening a chapter", [this] {
        StartChapter_LL(*m_Services, 0);
        profileContext->SetLevelToLoad(levels::LevelBank::GetSubLevelFilename(0, 0).value());
    });
    sceneToLoadBackOnReturn = "ScMenuLevel";
    board::SkelkTextureUtility::SetChapter(0);
    LoadScene(isThere ? "MathPlay" : "Intro");
}

void IntroLevel1Menu::OnGUI() {
    Menu::OnGUI();
    if (m_CurState != State::LoadingScene) DrawForest();
    if (m_CurState == State::DisplayText) {
        m_ActionShowText->DoAction();
        m_ActionShowText->OnGUI();
        ButtonManager::Instance().OnGUI();
    }
    if (m_FadeAlpha > 0) GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), Color::Black().WithAlpha(m_FadeAlpha));
}

// One strip from below, and the same upside down from above.
void IntroLevel1Menu::DrawForest() const {
    const Texture* const forest = Texture::Load("Scenes/IntroLevel1/Forest");
    const Vector2 size = SizeOf(forest);
    const float height = GUIUtility::IpadScreen().y;
    // In a very wide window it draws back further, or it would hide the sentence and the box.
    const float way = size.y * kForestOpening + std::max(0.0f, kLowestFramedScreen - height) / 3;
    const float top = height + 1 - size.y + way * m_ForestOpen;
    const Rect strip = GUIUtility::AdaptToScreenRect(Rect::At({0, top}, size));
    GUI::DrawTexture(strip, forest);
    GUI::DrawTexture(Rect::At(GUIUtility::DeviceSize() - strip.Position(), -strip.Size()), forest);
}

const SceneEntry entry{"IntroLevel1", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           scene.CreateObject("Menu").AddComponent<IntroLevel1Menu>();
                       }};

}  // namespace
}  // namespace shell
