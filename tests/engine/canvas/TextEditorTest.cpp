#include "engine/canvas/TextEditor.h"

#include <gtest/gtest.h>

#include "engine/graphics/text/Utf8.h"

namespace {

using namespace engine;
using enum TextEditor::Step;

TEST(TextEditor, TakesWhatItsRulesAllow) {
    const struct {
        TextRules rules;
        const char* given;
        const char* taken;
    } cases[] = {
        {{}, "Zoë\r\nLund\t\x1b!\r\n", "Zoë Lund !"},
        {{.manyLines = true}, "one\r\ntwo\n", "one\ntwo\n"},
        {{.limit = 3}, "さくらんぼ", "さくら"},
        {{.limit = 3}, "😀😀", "😀"},
        {{.limit = 3}, "Zoe\u0308", "Zo"},
        {{.limit = 4, .accepts = IsAsciiDigit}, "1 9-8٣45", "1984"},
        {{.accepts = IsAsciiLetterOrDigit}, " k7-Må\n", "k7M"},
        {{}, "a\xff", "a\ufffd"},
    };
    for (const auto& [rules, given, taken] : cases) {
        TextEditor editor;
        editor.rules = rules;
        editor.Insert(given);
        EXPECT_EQ(EncodeUtf8(editor.Letters()), taken);
    }
}

TEST(TextEditor, ASelectionMakesRoomButOutlastsWhatIsRefused) {
    TextEditor editor;
    editor.rules = {.limit = 4, .accepts = IsAsciiDigit};
    editor.Insert("1984");
    editor.MoveTo(2, TextEditor::Selection::Extend);
    editor.Insert("x");
    EXPECT_EQ(editor.SelectedText(), "84");
    editor.Insert("777");
    EXPECT_EQ(editor.Letters(), U"1977");
}

TEST(TextEditor, StepsByWholeLettersAndWords) {
    TextEditor editor;
    editor.Insert("Anna  Zoe\u0308");
    editor.EraseTo(editor.Before(Letter));
    EXPECT_EQ(editor.Letters(), U"Anna  Zo");
    editor.EraseTo(editor.Before(Word));
    EXPECT_EQ(editor.Letters(), U"Anna  ");
    EXPECT_EQ(editor.After(Letter), 6u);
    EXPECT_EQ(editor.Before(Word), 0u);
    editor.SelectWordAt(2);
    EXPECT_EQ(editor.SelectedText(), "Anna");
}

}  // namespace
