#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// What a field takes, whether it is typed, pasted or set by code. Left alone: any one line.
struct TextRules {
    // In units of UTF-16; 0 is none.
    int limit = 0;
    std::function<bool(char32_t)> accepts{};
    bool manyLines = false;
};

inline bool IsAsciiDigit(char32_t letter) {
    return letter >= U'0' && letter <= U'9';
}

inline bool IsAsciiLetterOrDigit(char32_t letter) {
    return IsAsciiDigit(letter) || (letter >= U'a' && letter <= U'z') || (letter >= U'A' && letter <= U'Z');
}

// A text with a caret and a selection, which reaches from the caret to an anchor. It knows no keys and no pixels.
// An index counts letters, and the caret never stands inside what looks like one.
class TextEditor {
public:
    enum class Step { Letter, Word };
    enum class Selection { Drop, Extend };

    TextRules rules;

    const std::u32string& Letters() const { return m_Letters; }
    std::size_t Caret() const { return m_Caret; }
    std::size_t SelectionStart() const { return std::min(m_Caret, m_Anchor); }
    std::size_t SelectionEnd() const { return std::max(m_Caret, m_Anchor); }
    bool HasSelection() const { return m_Caret != m_Anchor; }
    std::string SelectedText() const;
    // The index one step from the caret.
    std::size_t Before(Step step) const;
    std::size_t After(Step step) const;

    void MoveTo(std::size_t index, Selection selection = Selection::Drop);
    void SelectAll();
    void SelectWordAt(std::size_t index);
    // In the place of the selection, as much as the rules allow. If they allow none of it, the selection stays.
    void Insert(std::string_view text);
    // The selection or, without one, the letters between the caret and this index.
    void EraseTo(std::size_t index);

private:
    std::u32string Accepted(std::string_view text) const;
    std::u32string CutToLimit(std::u32string letters) const;
    void ReplaceSelection(std::u32string_view letters);

    std::u32string m_Letters;
    std::size_t m_Caret = 0;
    std::size_t m_Anchor = 0;
};

}  // namespace engine
