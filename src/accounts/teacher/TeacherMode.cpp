#include "accounts/teacher/TeacherMode.h"

#include <algorithm>
#include <utility>

#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace accounts {

using namespace engine;

namespace {

const framework::StoredType<TeacherModeState> storedType{"TeacherMode/State", "Corvane.AccountServices.TeacherAccess"};

}  // namespace

TeacherMode::TeacherMode(framework::IFullDataStorage& dataStorage, const Settings* settings)
    : m_DataStorage(dataStorage), m_Settings(settings ? *settings : Settings{}) {}

std::string TeacherMode::GetHumanizedCodeIndex() const {
    const int index = m_State->currentCodeIndex;
    return index == 0 ? "" : ": " + std::to_string(index + 1);
}

void TeacherMode::Initialize() {
    m_State = framework::GetOrCreateSafe<State>(
        m_DataStorage, storageKey,
        [this](const std::string& key, const std::shared_ptr<State>& fresh) { m_DataStorage.Set(key, fresh); });
}

void TeacherMode::SetActive(bool active) {
    const bool before = std::exchange(m_State->active, active);
    SaveState();
    if (before != active) onTeacherModeChanged(active);
}

void TeacherMode::SetCurrentCode(int index) {
    const int before = std::exchange(m_State->currentCodeIndex, index);
    SaveState();
    if (before != index) onTeacherCodeChanged();
}

bool TeacherMode::CheckCode(int code) {
    const std::vector<int>& codes = m_Settings.codes;
    if (codes.empty()) return false;
    // The list may have become shorter since the index was stored.
    const auto current = codes.begin() + std::clamp<std::ptrdiff_t>(m_State->currentCodeIndex, 0, std::ssize(codes));
    if (current != codes.end() && *current == code) return true;
    const auto found = code == CodeReset() ? codes.begin() : std::find(current, codes.end(), code);
    if (found == codes.end()) return false;
    SetCurrentCode(static_cast<int>(found - codes.begin()));
    return true;
}

bool TeacherMode::TryToActivate(int code) {
    if (CheckCode(code)) SetActive(true);
    return Active();
}

void TeacherMode::SetState(std::shared_ptr<State> state) {
    SetActive(state->active);
    m_State->currentCodeIndex = state->currentCodeIndex;
}

void TeacherMode::SaveState() {
    m_DataStorage.Set(storageKey, m_State);
}

void TeacherMode::Dispose() {
    onTeacherModeChanged.Clear();
    onTeacherCodeChanged.Clear();
}

}  // namespace accounts
