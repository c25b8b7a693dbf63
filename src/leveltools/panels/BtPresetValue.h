#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "gui/widgets/CVButton.h"

namespace leveltools {

// A labelled choice: each press shows the next of its values, and after the last the first.
// Its owner gives it a place and a size, updates it and draws it. Without any value it shows only its label.
class BtPresetValue final : public gui::CVButton {
public:
    explicit BtPresetValue(std::string name, std::span<const std::string_view> values = {});

    // Empty when there are no values.
    std::string getActualValue() const;
    int ActualIndex() const { return m_ActualIndex; }
    // None is -1.
    int getIndexFromValue(std::string_view value) const;

    void AddStrValue(std::string_view value) { m_LStrValue.emplace_back(value); }
    void AddLValues(std::span<const std::string_view> values);
    void SetLValues(std::span<const std::string_view> values);
    // Both answer whether there is such a value. If not, the present one stays.
    bool setToValue(std::string_view value) { return setValueFromIndex(getIndexFromValue(value)); }
    bool setValueFromIndex(int index);
    // As BtToggle's.
    void setFontSize(int size) { m_FontSize = size; }
    // As wide as the label and the first value, for an owner that has no width of its own. Its left edge goes to 0.
    void SetLabelsize();

    void Clicked();
    void Draw() override;

private:
    std::vector<std::string> m_LStrValue;
    int m_ActualIndex = 0;
    int m_FontSize = 2;
};

}  // namespace leveltools
