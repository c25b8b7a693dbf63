#include "engine/canvas/TextEditor.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "engine/graphics/text/Utf8.h"

namespace engine {
namespace {

// What a field without a limit still takes, since a clipboard may hold a whole book.
constexpr int kLargestLimit = 10'000;

int Utf16Length(std::u32string_view letters) {
    return Unicode::Utf16Length(EncodeUtf8(letters));
}

// A word's step goes over the spaces before it.
std::vector<std::size_t> StopsOf(std::u32string_view letters, TextEditor::Step step) {
    if (step == TextEditor::Step::Letter) return Unicode::CaretStops(letters);
    std::vector<std::size_t> stops = Unicode::WordEdges(letters);
    std::erase_if(stops, [&](std::size_t at) { return at > 0 && at < letters.size() && letters[at] == U' '; });
    return stops;
}

}  // namespace

std::string TextEditor::SelectedText() const {
    return EncodeUtf8(m_Letters.substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

std::size_t TextEditor::Before(Step step) const {
    const auto stops = StopsOf(m_Letters, step);
    return m_Caret == 0 ? 0 : *(std::ranges::lower_bound(stops, m_Caret) - 1);
}

std::size_t TextEditor::After(Step step) const {
    const auto stops = StopsOf(m_Letters, step);
    return m_Caret == m_Letters.size() ? m_Caret : *std::ranges::upper_bound(stops, m_Caret);
}

void TextEditor::MoveTo(std::size_t index, Selection selection) {
    const auto stops = Unicode::CaretStops(m_Letters);
    m_Caret = *std::ranges::lower_bound(stops, std::min(index, m_Letters.size()));
    if (selection == Selection::Drop) m_Anchor = m_Caret;
}

void TextEditor::SelectAll() {
    m_Anchor = 0;
    m_Caret = m_Letters.size();
}

void TextEditor::SelectWordAt(std::size_t index) {
    if (m_Letters.empty()) return;
    const auto edges = Unicode::WordEdges(m_Letters);
    const auto end = std::ranges::upper_bound(edges, std::min(index, m_Letters.size() - 1));
    m_Anchor = end[-1];
    m_Caret = *end;
}

void TextEditor::Insert(std::string_view text) {
    if (const std::u32string letters = CutToLimit(Accepted(text)); !letters.empty()) ReplaceSelection(letters);
}

void TextEditor::EraseTo(std::size_t index) {
    if (!HasSelection()) MoveTo(index, Selection::Extend);
    ReplaceSelection({});
}

std::u32string TextEditor::Accepted(std::string_view text) const {
    std::u32string letters = DecodeUtf8(text);
    if (!rules.manyLines) {
        // A copied line often brings its end along. Those between words become spaces.
        letters.erase(letters.find_last_not_of(U"\r\n") + 1);
        std::ranges::replace(letters, U'\n', U' ');
    }
    std::ranges::replace(letters, U'\t', U' ');
    std::erase_if(letters, [this](char32_t letter) {
        return (Unicode::IsControl(letter) && letter != U'\n') || (rules.accepts && !rules.accepts(letter));
    });
    return letters;
}

std::u32string TextEditor::CutToLimit(std::u32string letters) const {
    const int limit = rules.limit > 0 ? rules.limit : kLargestLimit;
    const int room = limit - Utf16Length(m_Letters) + Unicode::Utf16Length(SelectedText());
    const auto fitting = static_cast<std::size_t>(CountCharacters(Unicode::Utf16Prefix(EncodeUtf8(letters), room)));
    // The letter after the cut tells whether the last one would lose its accent.
    const auto stops = Unicode::CaretStops(std::u32string_view(letters).substr(0, fitting + 1));
    letters.resize(*(std::ranges::upper_bound(stops, fitting) - 1));
    return letters;
}

void TextEditor::ReplaceSelection(std::u32string_view letters) {
    const std::size_t start = SelectionStart();
    m_Letters.replace(start, SelectionEnd() - start, letters);
    MoveTo(start + letters.size());
}

}  // namespace engine
