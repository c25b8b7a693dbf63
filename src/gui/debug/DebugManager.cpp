/*
 * Gathers reports about input, rules and cards in one process-wide set of notes, and draws them as
 * labels. The static calls fill the notes whether or not the overlay is showing, so switching it
 * on also reveals what came before. OnGUI reads them, and the chosen status decides how much it
 * draws.
 */
#include "gui/debug/DebugManager.h"

#include <fmt/format.h>

#include <deque>

#include "engine/core/StaticReset.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "gui/app/AudioManager.h"
#include "gui/text/FontManager.h"

namespace gui {
namespace {

using namespace engine;
using Status = DebugManager::ShowDebugStatus;

constexpr std::size_t kMaxTouchCounts = 40;
constexpr std::size_t kMaxRuleExecutes = 10;

struct RuleExecuteEvent {
    std::string rule;
    float time = 0;
    std::string clicType;
};

struct Notes {
    std::string levelId;
    std::string blockedInputId;
    Vector2 lastCardPos;
    std::deque<int> touchCounts;
    std::deque<RuleExecuteEvent> ruleExecutes;
};

Notes notes;
const StaticReset reset{[] {
    notes = {};
    DebugManager::FORCE_DEBUG = DebugManager::m_ShowDebug = Status::Nothing;
}};

// Drops the oldest element once the queue is over its limit: with a limit of 10, the eleventh
// pushes out the first. One removal is enough, since each call adds just one.
template <class T>
void QueueWithMax(std::deque<T>& queue, T element, std::size_t max) {
    queue.push_back(std::move(element));
    if (queue.size() > max) queue.pop_front();
}

void DrawLevel() {
    const float bottom = Screen::Size().y;
    if (!notes.levelId.empty()) GUI::Label({5, bottom - 30, 200, 25}, notes.levelId);
    // The zero vector stands for no card, as after Clear.
    if (const Vector2 position = notes.lastCardPos; position != Vector2{}) {
        GUI::Label({5, bottom - 60, 200, 25}, fmt::format("Card Pos = ({:.2f}, {:.2f})", position.x, position.y));
    }
}

void DrawInput() {
    const Vector2 screen = Screen::Size();
    GUI::Label({5, screen.y - 90, 300, 25}, "BlockedInput = " + notes.blockedInputId);
    GUI::Label({80, 8, 300, 20}, "Last Mouse events:");
    GUI::Label({80, 388, 300, 20}, "Last mouse up:");
    if (!notes.touchCounts.empty()) {
        GUI::Label({400, screen.y - 30, screen.x - 210, 30},
                   fmt::format("TouchCounts= {}", fmt::join(notes.touchCounts, " ")));
    }
}

void DrawSoundAndRules() {
    const auto left = static_cast<float>(Screen::Width() / 2 + 80);
    GUI::Label({left, 388, 300, 60}, "Sound: " + AudioManager::ToString());
    GUI::Label({left, 8, 300, 20}, "Last rules:");
    // Oldest rule first, in rows 12 apart: the first at 20 and the tenth at 20 + 9 * 12 = 128,
    // well above the sound label at 388.
    float top = 20;
    for (const auto& [rule, time, clicType] : notes.ruleExecutes) {
        GUI::Label({left, top, 400, 20}, fmt::format("Rule: {} {} {}", time, rule, clicType));
        top += 12;
    }
}

}  // namespace

Status DebugManager::GetShowDebug() {
    return FORCE_DEBUG != Status::Nothing ? FORCE_DEBUG : m_ShowDebug;
}

void DebugManager::RegisterRuleExecute(std::string_view ruleName, const MouseController::Evt& evt,
                                       std::string_view clicType) {
    // The time kept is that of the event, not the moment at which the rule ran.
    QueueWithMax(notes.ruleExecutes, {std::string(ruleName), evt.m_Time, std::string(clicType)}, kMaxRuleExecutes);
}

void DebugManager::RegisterIPhoneTouch(int count) {
    QueueWithMax(notes.touchCounts, count, kMaxTouchCounts);
}

void DebugManager::RecordLastMovedCardPosition(Vector2 position) {
    notes.lastCardPos = position;
}

void DebugManager::NotifyBlockInput(bool blocked, std::string_view name) {
    // An unblocking clears the id whichever name it comes with.
    notes.blockedInputId = blocked ? name : "";
}

void DebugManager::SetLevelId(std::string levelId) {
    notes.levelId = std::move(levelId);
}

// The level's name and the id of the blocked input stay.
void DebugManager::Clear() {
    notes.touchCounts.clear();
    notes.ruleExecutes.clear();
    notes.lastCardPos = {};
}

void DebugManager::Update() {
    if (!Input::KeyDown(Key::D) || GUI::TextFieldHasFocus()) return;
    // `Max` is only the number of states: 0 goes to 1, 1 to 2, and 2 to (2 + 1) % 3 = 0. The key
    // moves this value even while FORCE_DEBUG hides the effect.
    m_ShowDebug = static_cast<Status>((static_cast<int>(m_ShowDebug) + 1) % static_cast<int>(Status::Max));
}

void DebugManager::OnGUI() {
    // Also with the overlay off: the menus draw their plain labels in the font that this leaves.
    FontManager::UseFont(FontManager::Type::Tuto, 0);
    if (GetShowDebug() == Status::Nothing) return;
    DrawLevel();
    if (GetShowDebug() == Status::LevelOnly) return;
    DrawInput();
    DrawSoundAndRules();
}

}  // namespace gui
