/*
 * Draws the form in immediate mode: a control is drawn and its result applied in the same call,
 * pass after pass. Numbers are typed into strings that the constructor fills from the level's
 * prototype, and a text goes on to the prototype once it parses and passes the field's range
 * check, if it has one. The lists of backgrounds and tutorials stay open between passes through
 * flags that their buttons flip. The panel of texts likewise keeps its left edge from pass to
 * pass, and moves it a step at a time.
 */
#include "leveltools/editor/LevelForm.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "board/scenery/MthDecor.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/text/FontManager.h"
#include "levels/LevelPrototype.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "play/LevelController.h"

namespace leveltools {

using namespace engine;
using gui::FontManager;

namespace {

// All in units of 1024 x 768.
constexpr Rect kBestCountLabel{844, 585, 90, 25};
constexpr Rect kBestCountField{944, 582, 50, 25};
constexpr Rect kStarsLabel{260, 10, 100, 50};
constexpr Rect kStarsField{360, 10, 50, 50};

constexpr Rect kBackgroundName{79, 10, 68, 24};
constexpr Rect kLoadBackground{150, 10, 75, 40};
constexpr Vector2 kThumbnail{51, 38};
constexpr float kRoomForThumbnails = 568;

constexpr Rect kTutorial{574, 10, 160, 60};
constexpr Rect kTutorials{574, 70, 380, 698};
constexpr int kTutorialColumns = 2;

// Left edge of the panel. Closed, 40 of the 1024 units still show, so its buttons can be pressed;
// open, 200 show, enough for controls 190 wide.
constexpr float kTextsClosed = 984;
constexpr float kTextsOpen = 824;
constexpr float kTextsSpeed = 100;
// The x of these four counts from the panel's left edge, which DrawTexts adds.
constexpr Rect kNewPowerButton{0, 384, 190, 30};
constexpr Rect kNewPowerField{0, 414, 190, 40};
constexpr Rect kDelayButton{0, 454, 190, 30};
constexpr Rect kDelayField{0, 484, 190, 40};

// What level files can hold.
constexpr int kMostMoves = 10'000;
constexpr float kLongestDelay = 3600;

constexpr const char* kBackgroundFolder = "Images/fond";

// A tutorial's class name is this and one of the names. The first stands for no tutorial.
constexpr std::string_view kTutorialPrefix = "MthTuto";
constexpr std::array<std::string_view, 39> kTutorialNames{
    "None",       "CleanBothSides", "Kill0s",          "Goal2",        "Turn",           "TurnInMult", "XmXTo0",
    "XdivXTo1",   "Kill1",          "Appears1",        "NMultN",       "NAddN",          "ADivA",      "NAAddNA",
    "DeckToAdd",  "DeckToMult",     "DeckToDiv",       "OnlyBox",      "TooManyBoxes",   "TurnInMult", "TurnOnlyCard",
    "NaddNToN",   "AddOnWrongSide", "XTransformation", "2SeeBothSide", "Ninja2Sides",    "Distribute", "Distribute2",
    "Factorize",  "FactorizeDiv",   "CreateCard",      "CreateCard2",  "AntiCreateCard", "ChangeSide", "SplitN",
    "KillBubble", "DeckToBubble",   "MoveToBubble",    "CreateAOnA",
};

// Shows `typed`, and answers whether that has changed.
bool Edit(const Rect& rect, std::string& typed) {
    std::string text = GUI::TextField(OnScreen(rect), typed);
    if (text == typed) return false;
    typed = std::move(text);
    return true;
}

const GUIStyle& ButtonStyle(bool isChosen) {
    return (isChosen ? FontManager::SkinCBOBlue() : FontManager::SkinCBOGreen()).button;
}

// Without the pictures that stand before a board, and whatever else lies there.
std::vector<std::string> BackgroundNames() {
    std::vector<std::string> names;
    for (const std::string& path : Resources::List(kBackgroundFolder)) {
        // The stem drops folder and extension, so Images/fond/Fond3.png gives Fond3. That is the
        // form m_BackgroundImage holds, and DrawLoadBgSel puts the folder back in front of it.
        const std::string name = std::filesystem::path(path).stem().string();
        if (name.starts_with("Fond") && !Contains(name, "Plan")) names.push_back(name);
    }
    return names;
}

// MthTutoGoal2 gives Goal2; no value, an empty text or one without the prefix gives None. The view
// can point into the level's own string, so do not keep it past a change of m_IntroTuto.
std::string_view TutorialOf(const levels::LevelPrototype& level) {
    const std::string_view name = level.m_IntroTuto ? std::string_view(*level.m_IntroTuto) : "";
    return name.starts_with(kTutorialPrefix) ? name.substr(kTutorialPrefix.size()) : kTutorialNames.front();
}

}  // namespace

// The typed texts are read from the level here and not again, so a number changed elsewhere later
// does not show in its field. The format {:g} drops trailing zeros: 2.0 reads 2.
LevelForm::LevelForm(play::LevelController& level, board::MthDecor& decor)
    : m_Level(level),
      m_Decor(decor),
      m_BestCountStr(fmt::to_string(level.levelPrototype->m_BestCountPossible)),
      m_NbrStarsStr(fmt::to_string(level.levelPrototype->m_NbrStarsRequired)),
      m_FloatDelayStr(fmt::format("{:g}", level.levelPrototype->m_DelayBeforeCardApparition)),
      m_TextsLeft(kTextsClosed) {}

void LevelForm::OnGUI() {
    // The open list of tutorials spans x 574 to 954 and y 70 to 768, and would lie over these
    // fields.
    if (!m_IsTutoSelOpened) DrawBestCount();
    DrawStarsRequired();
    DrawBackground();
    DrawTexts();
    DrawTutorial();
}

void LevelForm::DrawBestCount() {
    levels::LevelPrototype& level = *m_Level.levelPrototype;
    GUI::Label(OnScreen(kBestCountLabel), "Best Count");
    if (Edit(kBestCountField, m_BestCountStr)) {
        const std::optional<int> count = ParseInt(m_BestCountStr);
        // A number out of range stays in the field while the level keeps the last good one: typing
        // 20000 passes through 2, 20, 200 and 2000, and leaves 2000.
        if (count && *count >= 0 && *count <= kMostMoves) level.m_BestCountPossible = *count;
    }
}

void LevelForm::DrawStarsRequired() {
    levels::LevelPrototype& level = *m_Level.levelPrototype;
    GUI::Label(OnScreen(kStarsLabel), "Nbr Stars Required :");
    if (Edit(kStarsField, m_NbrStarsStr)) {
        level.m_NbrStarsRequired = ParseInt(m_NbrStarsStr).value_or(level.m_NbrStarsRequired);
    }
}

// --- The background

void LevelForm::DrawBackground() {
    // A copy, so that the centring and the missing padding do not reach the skin's other text
    // fields.
    GUIStyle nameStyle = GUI::Skin().textField;
    nameStyle.alignment = TextAnchor::MiddleCenter;
    nameStyle.padding = {};
    GUI::Label(OnScreen(kBackgroundName), m_Level.levelPrototype->m_BackgroundImage, nameStyle);
    if (GUI::Button(OnScreen(kLoadBackground), "Load Bg")) m_IsLoadBgSelOpened = !m_IsLoadBgSelOpened;
    if (m_IsLoadBgSelOpened) DrawLoadBgSel();
}

void LevelForm::DrawLoadBgSel() {
    // 568 / 38 gives 14 whole thumbnails to a column. Places fill downwards first: place 14 is
    // cell (1, 0), with its corner at x 150 + 51 = 201 and y 50, just under the button.
    const int perColumn = static_cast<int>(kRoomForThumbnails / kThumbnail.y);
    int place = 0;
    for (const std::string& name : BackgroundNames()) {
        const Vector2 cell{static_cast<float>(place / perColumn), static_cast<float>(place % perColumn)};
        ++place;
        const Vector2 corner = Vector2{kLoadBackground.x, kLoadBackground.YMax()} + Scale(kThumbnail, cell);
        const Texture* picture = Texture::Load(fmt::format("{}/{}", kBackgroundFolder, name));
        if (!GUI::Button(OnScreen(Rect::At(corner, kThumbnail)), picture, GUIStyle{})) continue;
        m_Level.levelPrototype->m_BackgroundImage = name;
        // The call takes no name, so the level must have the new one before it.
        m_Decor.LoadLevelBackground();
        m_IsLoadBgSelOpened = false;
    }
}

// --- The texts

void LevelForm::DrawTexts() {
    levels::LevelPrototype& level = *m_Level.levelPrototype;
    const float step = kTextsSpeed * Time::DeltaTime();
    // The clamp ends the slide exactly on one of the two constants. The 160 units between them
    // take 1.6 seconds at one pass per frame.
    m_TextsLeft =
        m_AreTextsOpened ? std::max(kTextsOpen, m_TextsLeft - step) : std::min(kTextsClosed, m_TextsLeft + step);
    const auto place = [this](const Rect& rect) { return rect.Moved({m_TextsLeft, 0}); };

    // Both buttons are drawn before their answers are joined; with the calls inside the || a press
    // on the first would skip the second for that pass.
    const bool isNewPowerPressed = GUI::Button(OnScreen(place(kNewPowerButton)), " - Text Intro -");
    const bool isDelayPressed = GUI::Button(OnScreen(place(kDelayButton)), " - CardDelay -");
    if (isNewPowerPressed || isDelayPressed) m_AreTextsOpened = !m_AreTextsOpened;
    // Exact comparison works because the clamp yields kTextsClosed itself. While the panel is
    // still sliding shut, the fields go on being drawn.
    if (m_TextsLeft == kTextsClosed) return;

    Edit(place(kNewPowerField), level.m_NewPowerKey);
    if (Edit(place(kDelayField), m_FloatDelayStr)) {
        const std::optional<float> delay = ParseFloat(m_FloatDelayStr);
        if (delay && *delay >= 0 && *delay <= kLongestDelay) level.m_DelayBeforeCardApparition = *delay;
    }
}

// --- The tutorial

void LevelForm::DrawTutorial() {
    const std::string label = fmt::format("Tutorial : \n{}", TutorialOf(*m_Level.levelPrototype));
    if (GUI::Button(OnScreen(kTutorial), label)) m_IsTutoSelOpened = !m_IsTutoSelOpened;
    if (m_IsTutoSelOpened) DrawTutoSel();
}

void LevelForm::DrawTutoSel() {
    // Rounded up: 39 names in 2 columns need 20 rows, the last half empty. Here places run across
    // first, so place 5 is column 1, row 2.
    constexpr int kRows = (static_cast<int>(kTutorialNames.size()) + kTutorialColumns - 1) / kTutorialColumns;
    constexpr Vector2 kCell{kTutorials.width / kTutorialColumns, kTutorials.height / kRows};
    levels::LevelPrototype& level = *m_Level.levelPrototype;
    GUI::Box(OnScreen(kTutorials));
    int place = 0;
    for (const std::string_view name : kTutorialNames) {
        const Vector2 cell{static_cast<float>(place % kTutorialColumns), static_cast<float>(place / kTutorialColumns)};
        ++place;
        const Rect rect = Rect::At(kTutorials.Position() + Scale(kCell, cell), kCell).Grown(-1);
        if (!GUI::Button(OnScreen(rect), name, ButtonStyle(name == TutorialOf(level)))) continue;
        // No tutorial is stored as an empty text, which TutorialOf reads back as None. The list
        // stays open after a choice, and the chosen name turns blue.
        level.m_IntroTuto = name == kTutorialNames.front() ? "" : fmt::format("{}{}", kTutorialPrefix, name);
    }
}

}  // namespace leveltools
