/*
 * Samples the mouse controller's current event into a list, and turns such lists into JSON text
 * and back. StartRecord sets the zero of the clock, Record adds samples relative to it, and
 * RepeatsLastSample keeps the list short. Load and LoadFromTarget both end in Load_LL, which also
 * scales the places to the screen, whereas ToText writes them as they were recorded.
 */
#include "play/replay/LevelRecorder.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"
#include "gui/util/FileUtility.h"
#include "levels/LevelBundleManager2.h"

namespace play {

using namespace engine;
using gui::MouseController;
using State = MouseController::State;
using Type = MouseController::Type;

namespace {

constexpr float kSecondsBetweenLikeSamples = 0.05f;
constexpr Rect kMarkRect{50, 50, 128, 64};

// A name that no value bears reads as the first value.
template <class Enum>
Enum ValueNamed(const std::string& name, Enum last) {
    // The values must run from 0 to last without a gap. One added beyond last would be written
    // under its name, but read back as the first value.
    for (int value = 0; value <= static_cast<int>(last); ++value) {
        if (name == gui::ToString(static_cast<Enum>(value))) return static_cast<Enum>(value);
    }
    return {};
}

LevelRecorder::Recording ReadNamed(std::string_view name, std::string_view text) {
    try {
        return LevelRecorder::Load_LL(text);
    } catch (const FormatError& error) {
        // Load_LL sees only the text, so the name of its source is put in front here.
        throw FormatError(fmt::format("{}: {}", name, error.what()));
    }
}

}  // namespace

// The keys have to match those in ToJson.
LevelRecorder::InputInfo LevelRecorder::InputInfo::FromJson(const Json& data) {
    const auto number = [&](const char* key) { return data.at(key).get<float>(); };
    return {
        .m_DoEmit = data.at("DoEmit").get<bool>(),
        .m_State = ValueNamed(data.at("State").get<std::string>(), State::DuringLongClic),
        .m_Type = ValueNamed(data.at("Type").get<std::string>(), Type::DragEnd),
        .m_Pos = {number("PosX"), number("PosY")},
        .m_StartPos = {number("StartPosX"), number("StartPosY")},
        .m_Time = number("Time"),
        .m_RecordTime = number("RecordTime"),
    };
}

Json LevelRecorder::InputInfo::ToJson() const {
    // Pairs that begin with a string make this a JSON object and not an array. The enums go in by
    // name, so renumbering them leaves old recordings readable, while renaming a value does not.
    return {
        {"State", gui::ToString(m_State)},
        {"Type", gui::ToString(m_Type)},
        {"PosX", m_Pos.x},
        {"PosY", m_Pos.y},
        {"StartPosX", m_StartPos.x},
        {"StartPosY", m_StartPos.y},
        {"Time", m_Time},
        {"RecordTime", m_RecordTime},
        {"DoEmit", m_DoEmit},
    };
}

// m_DoEmit has no place in the event, so a replay has to take it from the recording. The times
// still count from the start of the recording.
MouseController::Evt LevelRecorder::InputInfo::ToEvt() const {
    MouseController::Evt evt;
    evt.m_State = m_State;
    evt.m_Type = m_Type;
    evt.m_Pos = m_Pos;
    evt.m_StartPos = m_StartPos;
    evt.m_Time = m_Time;
    evt.m_RecordTime = m_RecordTime;
    return evt;
}

// --- Files

std::string LevelRecorder::ShippedPath(std::string_view bundleKey, int chapterIndex, int levelIndex) {
    // Only the chapter is raised by one and padded: chapter index 2 and level index 12 give
    // Ch03-Lvl12.
    return fmt::format("{}/Records/Ch{:02}-Lvl{}", levels::LevelBundleManager2::FolderOf(bundleKey), chapterIndex + 1,
                       levelIndex);
}

std::filesystem::path LevelRecorder::TargetPath(std::string_view name) {
    // Save and LoadFromTarget both come through here, so a refused name raises the error before
    // either touches a file.
    if (!Files::IsSafeNamePart(name)) throw ArgumentError(fmt::format("\"{}\" is no name for a recording", name));
    return gui::FileUtility::GetTargetPath() / "Records" / fmt::format("{}.txt", name);
}

std::optional<LevelRecorder::Recording> LevelRecorder::Load(std::string_view resourcePath) {
    if (!Resources::HasText(resourcePath)) return std::nullopt;
    return ReadNamed(resourcePath, Resources::LoadText(resourcePath).value_or(""));
}

std::optional<LevelRecorder::Recording> LevelRecorder::LoadFromTarget(std::string_view name) {
    const std::filesystem::path path = TargetPath(name);
    if (!std::filesystem::exists(path)) return std::nullopt;
    return ReadNamed(name, gui::FileUtility::LoadFileInTxt(path));
}

LevelRecorder::Recording LevelRecorder::Load_LL(std::string_view text) {
    const Json events = ParseJson(text);
    // Taken once, at loading: a recording doesn't follow a later change of screen and has to be
    // loaded again.
    const Vector2 ratio = gui::ScreenManager::ScreenStandardToIpadRatio();
    Recording recording;
    try {
        for (const Json& event : events.get_ref<const Json::array_t&>()) {
            InputInfo& info = recording.emplace_back(InputInfo::FromJson(event));
            info.m_Pos = Scale(info.m_Pos, ratio);
            info.m_StartPos = Scale(info.m_StartPos, ratio);
        }
    } catch (const Json::exception& error) {
        // The event that fails is not in the list yet, so the size is its index from 0: a fault in
        // the third event reads "event 2". Text that holds no array gives "event 0".
        throw FormatError(fmt::format("event {}: {}", recording.size(), error.what()));
    }
    return recording;
}

std::string LevelRecorder::ToText() const {
    // Made an array from the outset, since a default value would be written as null when there are
    // no samples, and Load_LL takes only an array.
    Json events = Json::array();
    for (const InputInfo& info : m_LInputInfo) events.push_back(info.ToJson());
    return events.dump();
}

void LevelRecorder::Save(std::string_view name) const {
    gui::FileUtility::SaveTxtInFile(ToText(), TargetPath(name));
}

// --- Recording

void LevelRecorder::StartRecord() {
    // The start time and the emptied list must both be in place before Record, which subtracts the
    // one and compares with the end of the other.
    m_TimeStart = Time::Now();
    m_State = RecordState::RECORDING;
    m_LInputInfo.clear();
    Record();
}

// Doesn't look at m_State, so the caller has to check IsRecording.
void LevelRecorder::Record() {
    const MouseController::Evt& evt = mouseController.CurrentEvt();
    const InputInfo sample{
        .m_DoEmit = mouseController.m_DoEmit,
        .m_State = evt.m_State,
        .m_Type = evt.m_Type,
        .m_Pos = evt.m_Pos,
        .m_StartPos = evt.m_StartPos,
        .m_Time = evt.m_Time - m_TimeStart,
        .m_RecordTime = evt.m_RecordTime - m_TimeStart,
    };
    if (!RepeatsLastSample(sample)) m_LInputInfo.push_back(sample);
}

// Only drag moves and silent waiting samples can count as repeats, so clicks, drag starts and drag
// ends are kept however close they are. The time is measured from the last sample kept: of drag
// moves at 0, 0.02, 0.04 and 0.06, the first and the last stay.
bool LevelRecorder::RepeatsLastSample(const InputInfo& sample) const {
    if (m_LInputInfo.empty()) return false;
    const InputInfo& last = m_LInputInfo.back();
    if (sample.m_Type != last.m_Type || sample.m_RecordTime - last.m_RecordTime > kSecondsBetweenLikeSamples) {
        return false;
    }
    return sample.m_Type == Type::DragMove || (sample.m_State == State::Waiting && !sample.m_DoEmit);
}

void LevelRecorder::OnGUI() const {
    if (!IsRecording()) return;
    // The sine changes sign about every 0.63 seconds, which is pi / 5.
    const char* picture = std::sin(5 * Time::Now()) > 0 ? "Images/Fx/Recording0" : "Images/Fx/Recording1";
    GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(kMarkRect), Texture::Load(picture));
}

}  // namespace play
