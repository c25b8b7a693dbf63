#include "equation/text/Notation.h"

#include "engine/core/Errors.h"
#include "equation/cards/CardLine.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using Notation = test::CardTest;

TEST_F(Notation, ComesOutAsItWasTyped) {
    for (const char* text : {"x + -a + 3 = 45", "- x - a = 2*x/3*a", "2*(x + 1) = -[a*b] + [a - b]", "? + _ = ()"}) {
        EXPECT_EQ(Write(ReadEquation(text, CardType::Letter)), text);
    }
}

TEST_F(Notation, RefusesWhatItCannotRead) {
    const std::string cases[]{
        "", "x+1", "(x", "2*", "\xff", "99999999999", std::string(100'000, '('), std::string(100'000, '-'),
    };
    for (const std::string& text : cases) {
        EXPECT_THROW(ReadSide(text, CardType::Letter), engine::FormatError) << text.substr(0, 20);
    }
}

}  // namespace
}  // namespace equation
