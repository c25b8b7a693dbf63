/*
 * Keeps a list of texts and the index of the present one, which a press moves on by one. Changes
 * of the index by number, by text or by press all go through setValueFromIndex, which refuses what
 * lies outside the list. So the index is valid whenever there are values, and 0 when there are
 * none.
 */
#include "leveltools/panels/BtPresetValue.h"

#include <algorithm>
#include <utility>

#include "leveltools/panels/PanelText.h"

namespace leveltools {

BtPresetValue::BtPresetValue(std::string name, std::span<const std::string_view> values) : CVButton(std::move(name)) {
    AddLValues(values);
    InputDown.Add(*this, [this] { Clicked(); });
}

std::string BtPresetValue::getActualValue() const {
    return m_LStrValue.empty() ? "" : m_LStrValue[static_cast<std::size_t>(m_ActualIndex)];
}

// Of equal values the first is found. The -1 for none is refused by setValueFromIndex, which
// setToValue relies on.
int BtPresetValue::getIndexFromValue(std::string_view value) const {
    const auto found = std::ranges::find(m_LStrValue, value);
    return found == m_LStrValue.end() ? -1 : static_cast<int>(found - m_LStrValue.begin());
}

void BtPresetValue::AddLValues(std::span<const std::string_view> values) {
    for (const std::string_view value : values) AddStrValue(value);
}

void BtPresetValue::SetLValues(std::span<const std::string_view> values) {
    m_LStrValue.clear();
    // The old index could lie beyond the end of a shorter new list.
    m_ActualIndex = 0;
    AddLValues(values);
}

bool BtPresetValue::setValueFromIndex(int index) {
    const bool exists = index >= 0 && index < static_cast<int>(m_LStrValue.size());
    if (exists) m_ActualIndex = index;
    return exists;
}

void BtPresetValue::SetLabelsize() {
    constexpr float kLetterOfLabel = 15;
    constexpr float kLetterOfValue = 20;
    const std::size_t valueLength = m_LStrValue.empty() ? 0 : m_LStrValue.front().size();
    // An estimate from letter counts, whatever the font: "HistoryM" with "No" gives 15 * 8 + 20 *
    // 2 = 160, and the centre goes to 80. Add the values first.
    m_Size.x = kLetterOfLabel * static_cast<float>(m_BtName.size()) + kLetterOfValue * static_cast<float>(valueLength);
    m_BtPixelInset.x = m_Size.x / 2;
}

void BtPresetValue::Clicked() {
    // With three values, index 2 tries 3, is refused and goes back to 0.
    if (!setValueFromIndex(m_ActualIndex + 1)) m_ActualIndex = 0;
}

void BtPresetValue::Draw() {
    DrawPanelText(GetTrueRect(), m_BtName + " : " + getActualValue(), m_FontSize);
}

}  // namespace leveltools
