/*
 * Runs the options screen along two drawing paths. The board, the volume buttons and the texts are
 * scene objects that Start creates, and LateUpdate fills in and positions them each frame. The
 * flags have no objects: OnGUI draws them in the same FlagRect that HandleFlags tests for presses.
 * Input changes the app status and the audio manager rather than the words; LateUpdate reads the
 * values back, and so shows changes from elsewhere too.
 */
#include <fmt/core.h>

#include <array>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/imgui/GUIText.h"
#include "engine/scene/Scenes.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "framework/persistence/DataStorageManager.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/debug/DebugManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "gui/stats/GamingStatsManager.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"
#include "levels/ILevelBundleManager.h"
#include "shell/menus/SceneArt.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr int m_NbFlagPerLine = 6;
constexpr Color m_ColorAction{1, 0, 0, 1};
constexpr Color UnselectedFlagColor{1, 1, 1, 0.3f};
constexpr float kVolumeStep = 0.1f;
constexpr int kFontSize = 3;

// A wider window has larger flags, and so a larger board. Lengths are units from the middle of the window's top.
struct Board {
    const char* picture;
    float flagZoom;
    // Labels are placed from the left edge and buttons from the right edge, so both follow the
    // width.
    float halfWidth;
    float firstRow;
    // The flags are centred on the language's name, and each leaves the right fifth of its cell empty.
    float nameShift;
};
// The name's shift is about a tenth of a cell. With a reference width of 1024 a cell is 1024 / 2 /
// 6 = 85.3 units, which gives 8.5 here, and 1.3 times as much gives 11 on the wide board. A new
// flagZoom needs a new shift.
constexpr Board kNarrowBoard{"Scenes/ScOption/Board", 1, 300, 507, 8.5f};
constexpr Board kWideBoard{"Scenes/ScOption/BoardWide", 1.3f, 370, 599, 11};
constexpr float kRowHeight = 72;

const Board& CurrentBoard() {
    // The margin below 1 keeps a window of nearly the reference ratio on the narrow board.
    return GUIUtility::GetScreenRefRatio() < 0.99f ? kWideBoard : kNarrowBoard;
}

// Device pixels, y down.
Vector2 OnBoard(Vector2 place) {
    return Vector2{GUIUtility::DeviceSize().x / 2, 0} + place * Unit();
}

Rect FlagRect(int index) {
    const Board& board = CurrentBoard();
    const float width = GUIUtility::RefScreen.x / 2 / m_NbFlagPerLine * board.flagZoom;
    const Vector2 cell{width, width * 3 / 4};
    const Vector2 first{board.nameShift - cell.x * m_NbFlagPerLine / 2, GUIUtility::RefScreen.y * 0.175f + cell.y / 10};
    // Rows fill from the left: index 8 gives steps {2, 1}, the third cell of the second row.
    const Vector2 steps{static_cast<float>(index % m_NbFlagPerLine), static_cast<float>(index / m_NbFlagPerLine)};
    return Rect::At(OnBoard(first + Scale(steps, cell)), cell * 0.8f * Unit());
}

// So that the point by which it is aligned lies there.
void PlaceText(GUIText& text, Vector2 place) {
    // Measured with the present words and font, so both have to be set before the text is placed.
    const Vector2 size = text.GetScreenRect().Size();
    // The top left corner: a text of 80 by 20 moves up by 10, and left by 40 unless it is aligned
    // to the left.
    const Vector2 corner = OnBoard(place) - Scale(size, {text.alignment == TextAnchor::MiddleLeft ? 0 : 0.5f, 0.5f});
    const Vector2 window = GUIUtility::DeviceSize();
    // Positions are shares of the window with y up, hence the division and the flip.
    text.Object().m_LocalPosition = {corner.x / window.x, 1 - corner.y / window.y, 0};
}

void PlaceButton(GUITexture& button, Vector2 place) {
    button.pixelInset = Rect::Around(GUIUtility::FlipY(OnBoard(place)), SizeOf(button.texture) * Unit());
}

// The options: a flag for each language, and the two volumes in tenths. A change is heard and seen at once.
// However the screen is left, the settings are then on the disk. It goes back to the menu that opened it.
class OptionMenu final : public Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        levelBundleManager = &container.Resolve<levels::ILevelBundleManager>();
    }

private:
    struct Volume {
        const char* name;  // Also the key of its label.
        float (*get)();
        void (*add)(float);
        Ref<GUIText> label{}, value{};
        Ref<GUITexture> minus{}, plus{};
    };

    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnGUI() override;
    void InternalOnDestroy() override;
    bool BackButtonReturnsWhereItBelongs() const override { return true; }

    GUIText& AddText(std::string name, TextAnchor alignment = TextAnchor::MiddleCenter);
    GUITexture& AddButton(std::string name, std::string_view picture);
    void AddHiddenTexts();
    void HandleFlags();
    void HandleVolumes();
    void SetLanguage();

    // Set by Inject and read during Start, so the injection has to come first.
    levels::ILevelBundleManager* levelBundleManager = nullptr;
    Ref<GUITexture> m_Board;
    // Holds the texts made by AddText, the hidden ones too, so that LateUpdate can renew their
    // fonts.
    std::vector<Ref<GUIText>> m_LGO;
    Ref<GUIText> m_LanguageTxt, m_LanguageVal;
    std::array<Volume, 2> m_Volumes{{{"Music", AudioManager::MusicVol, AudioManager::AddMusicVol},
                                     {"Sound", AudioManager::SoundEffectVol, AudioManager::AddSoundEffectVol}}};
    // The language of the words on screen. Starting at Max makes the first LateUpdate see a change
    // and fill them in.
    Language m_ShownLanguage = Language::Max;
};

void OptionMenu::Start() {
    // A static flag, so a value left by an earlier screen would still hold here.
    MouseFingerAdv::m_EventRectForced = false;
    gamingStatsManager->NotifySelectedOption("Options");
    CreateBackButton("");
    PlacePanorama(Object().CreateChild("Background"), "Scenes/ScOption/Background");
    m_Board = PlacePicture(Object().CreateChild("Board"), CurrentBoard().picture, {.z = 1});
    m_LanguageTxt = AddText("LanguageTxt");
    m_LanguageVal = AddText("LanguageVal");
    for (Volume& volume : m_Volumes) {
        const std::string name = volume.name;
        volume.label = AddText(name + "Txt", TextAnchor::MiddleLeft);
        volume.value = AddText(name + "Val");
        volume.minus = AddButton(name + "Minus", "Scenes/ScOption/Minus");
        volume.plus = AddButton(name + "Plus", "Scenes/ScOption/Plus");
    }
    AddHiddenTexts();
}

GUIText& OptionMenu::AddText(std::string name, TextAnchor alignment) {
    GUIText& text = Object().CreateChild(std::move(name)).AddComponent<GUIText>();
    text.alignment = alignment;
    m_LGO.emplace_back(text);
    return text;
}

GUITexture& OptionMenu::AddButton(std::string name, std::string_view picture) {
    SceneObject& button = Object().CreateChild(std::move(name));
    button.m_LocalPosition.z = 2;
    // The empty inset is replaced when LateUpdate places the button.
    return GUITexture::AddTo(button, Texture::Load(picture), {});
}

// Settings that a player can neither see nor change.
void OptionMenu::AddHiddenTexts() {
    const TextManager& texts = TextManager::Instance();
    // Read once, at the start; SetLanguage does not renew them.
    const std::pair<const char*, std::string> hidden[] = {
        {"LevelDesignTxt", texts.Get("LevelDesign")},
        {"LevelDesignVal", levelBundleManager->GetCurrentLevelBundleKey()},
        {"LevelDesignVal2", PrefMgr::m_Game == PrefMgr::Game::Orvel ? "Orvel" : "CV"},
        {"OptionTutoTxt", texts.Get("OptionTuto")},
        {"OptionTutoVal", texts.Get(appStatusManager->GetShowTutorial() ? "ON" : "OFF")},
        {"EditorModeTxt", ""},
        {"EditorModeVal", "Normal"},
    };
    for (const auto& [name, words] : hidden) {
        GUIText& text = AddText(name);
        text.text = words;
        text.SetEnabled(false);
    }
}

void OptionMenu::Update() {
    if (InternalUpdate()) return;
    // Each frame covers a share of what is left: 0.02 seconds moves 2 percent of the way to white,
    // so the fade starts fast and slows down. It comes before HandleFlags, so a new press shows
    // full red in its first frame.
    m_LanguageVal->color = Lerp(m_LanguageVal->color, Color::White(), Time::DeltaTime());
    HandleFlags();
    HandleVolumes();
}

void OptionMenu::HandleFlags() {
    for (int index = 0; const LanguageInfo& each : AllLanguages()) {
        // The index advances within the test, so it counts the skipped flags too and stays in step
        // with OnGUI.
        if (!MouseFinger::TestButtonDown(FlagRect(index++))) continue;
        PlayClickButtonSound();
        // The words follow in LateUpdate, which notices the difference. Pressing the current
        // language still clicks and colours its name.
        appStatusManager->SetCurrentLanguage(each.language);
        m_LanguageVal->color = m_ColorAction;
    }
}

void OptionMenu::HandleVolumes() {
    for (const Volume& volume : m_Volumes) {
        const bool raises = MouseFinger::TestButtonDown(*volume.plus);
        if (!raises && !MouseFinger::TestButtonDown(*volume.minus)) continue;
        volume.add(raises ? kVolumeStep : -kVolumeStep);
        // After the change, so that the click tells how loud the sounds now are.
        PlayClickButtonSound();
    }
}

// Everything is set afresh, so neither a resize nor the L key needs any care.
void OptionMenu::LateUpdate() {
    // Words and fonts come before the places, since PlaceText measures them.
    if (m_ShownLanguage != appStatusManager->GetCurrentLanguage()) SetLanguage();
    for (const Ref<GUIText>& text : m_LGO) text->font = FontManager::GetFontTitle(kFontSize).font;

    const Board& board = CurrentBoard();
    m_Board->texture = Texture::Load(board.picture);
    PlaceText(*m_LanguageTxt, {0, 40});
    PlaceText(*m_LanguageVal, {board.nameShift, 91});
    for (float y = board.firstRow; const Volume& volume : m_Volumes) {
        // Rounded, as repeated steps of 0.1 are inexact in floating point: 0.69999 has to show as
        // 7, not 6.
        volume.value->text = std::to_string(std::lrint(volume.get() * 10));
        PlaceText(*volume.label, {92 - board.halfWidth, y});
        // On the narrow board minus, value and plus stand at 76, 156 and 236; they are 80 apart on
        // either board.
        PlaceButton(*volume.minus, {board.halfWidth - 224, y});
        PlaceText(*volume.value, {board.halfWidth - 144, y});
        PlaceButton(*volume.plus, {board.halfWidth - 64, y});
        y += kRowHeight;
    }
}

void OptionMenu::SetLanguage() {
    m_ShownLanguage = appStatusManager->GetCurrentLanguage();
    m_LanguageTxt->text = TextManager::Instance().Get("Language");
    m_LanguageVal->text = TextManager::Instance().Get("LanguageName");
    for (const Volume& volume : m_Volumes) volume.label->text = TextManager::Instance().Get(volume.name);
    equation::CardMultiplicationDivisionUtility::ResetButtonMult();
}

void OptionMenu::OnGUI() {
    Menu::OnGUI();
    // Also while the screen fades out: the board would be left empty.
    for (int index = 0; const LanguageInfo& each : AllLanguages()) {
        // Named so that the tint lasts until the flag is drawn; a temporary would end at once. It
        // compares with the shown language, so the bright flag changes together with the words.
        const GUIScope tint(each.language == m_ShownLanguage ? Color::White() : UnselectedFlagColor);
        GUI::DrawTexture(FlagRect(index++), Texture::Load(fmt::format("Languages/Flag/Flag_{}", each.code)));
    }
    if (IsLeavingScene()) return;
    if (const auto mode = DebugManager::m_ShowDebug; mode != DebugManager::ShowDebugStatus::Nothing) {
        GUI::Label({GUIUtility::DeviceSize().x - 100, 10, 100, 25},
                   mode == DebugManager::ShowDebugStatus::All ? "Debug All" : "Debug LevelOnly");
    }
    ButtonManager::Instance().OnGUI();
}

void OptionMenu::InternalOnDestroy() {
    // Save comes first, so that the settings are among the changes that are then persisted.
    appStatusManager->Save();
    dataStorageManager->PersistChanges();
}

const SceneEntry entry{"ScOption", [](Scene& scene) {
                           // Just a camera and the menu; Start makes the board, the texts and the
                           // volume buttons as children of the menu object.
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           scene.CreateObject("Menu").AddComponent<OptionMenu>();
                       }};

}  // namespace
}  // namespace shell
