/*
 * Fills each line with as many words as the limit allows, paragraph by paragraph, so line breaks
 * already in the text stay.
 */
#include "gui/text/LineBreaking.h"

#include "engine/core/Strings.h"

namespace gui {

using namespace engine;

std::string BreakLine(std::string_view text, int maxCharsInLine) {
    std::vector<std::string> lines;
    for (const std::string& paragraph : Split(text, '\n')) {
        const std::size_t linesBefore = lines.size();
        for (const std::string& word : Split(paragraph, ' ')) {
            // The first test keeps a paragraph's first word off the previous paragraph's last
            // line. The count leaves out the blank: with a limit of 10, "hello" and "girl" count 9
            // and become a line of 10.
            if (lines.size() > linesBefore && CountCharacters(lines.back() + word) < maxCharsInLine) {
                lines.back() += ' ' + word;
            } else {
                lines.push_back(word);
            }
        }
    }
    return Join(lines, "\n");
}

}  // namespace gui
