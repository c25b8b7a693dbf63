#include "engine/graphics/text/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/graphics/text/Utf8.h"

namespace {

using namespace engine;

const Font& Reading() {
    return *Font::Get(FontFace::Reading, 20);
}

TEST(TextLayout, BreaksLinesWhereAReaderExpects) {
    const struct {
        const char* text;
        const char* widestLine;
        std::vector<std::string> lines;
    } cases[] = {
        {"get the box alone", "get the box", {"get the box", "alone"}},
        {"one\r\n\ntwo", "plenty of room", {"one", "", "two"}},
        {"see-through", "through", {"see-", "through"}},
        {"add -12", "add -1", {"add", "-12"}},
        {"oh bravo !", "oh bravo", {"oh", "bravo !"}},
        {"mmmmm", "mm", {"mm", "mm", "m"}},
        {"mm", "", {"m", "m"}},
        {"箱を一つ。", "箱を一つ", {"箱を一", "つ。"}},
    };
    for (const auto& [text, widestLine, lines] : cases) {
        EXPECT_EQ(TextLayout::Get(Reading(), text, Reading().Measure(widestLine).x)->Lines(), lines) << text;
    }
}

TEST(TextLayout, MeasuresByLettersLinesAndSize) {
    const Vector2 size = Reading().Measure("Hello");
    EXPECT_LT(Reading().Measure("iiiii").x, size.x);
    EXPECT_EQ(Reading().Measure("Hello\nyou"), (Vector2{size.x, 2 * size.y}));
    EXPECT_NEAR(Reading().WithSize(40)->Measure("Hello").x, 2 * size.x, 3);
}

TEST(TextLayout, EveryFaceHasTheLettersOfEveryLanguage) {
    for (const FontFace face : {FontFace::Title, FontFace::Reading, FontFace::NonLatin}) {
        const auto look = [face](const char* letter) {
            return TextLayout::Get(*Font::Get(face, 24), letter)->Render();
        };
        const Image emptyBox = look("\U000E0FFF");
        for (const char* letter : {"ő", "ș", "ğ", "ų", "ř", "Ж", "ґ", "箱", "這", "を", "상", "×"}) {
            EXPECT_FALSE(look(letter) == emptyBox) << letter;
        }
    }
}

TEST(Utf8, RoundTripsAndReplacesBrokenBytes) {
    EXPECT_EQ(DecodeUtf8("aé箱😀"), U"aé箱😀");
    EXPECT_EQ(EncodeUtf8(U"aé箱😀"), "aé箱😀");
    EXPECT_EQ(DecodeUtf8("\x80x\xc3y\xe7\xae"), U"\ufffdx\ufffdy\ufffd\ufffd");
}

}  // namespace
