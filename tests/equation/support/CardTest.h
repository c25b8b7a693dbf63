#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace test {

// A test whose cards have an arena of their own.
class CardTest : public testing::Test {
protected:
    // The expression texts of some cards, with spaces between them.
    template <class T>
    static std::string TextsOf(const std::vector<T*>& cards) {
        std::string texts;
        for (const equation::Card* card : cards) texts += (texts.empty() ? "" : " ") + card->PrintAsJSON();
        return texts;
    }

    static equation::CardElementString* MakeLeaf(std::string_view token) {
        return equation::Cast<equation::CardElementString>(MakeTerm(token));
    }

    // Lays a card out as a root, with its corner at `origin`.
    static void LayOut(equation::Card* card, engine::Vector2 origin = {}, float zoom = 1) {
        card->ComputeLocal();
        card->ComputeGlobal({zoom, zoom}, origin);
    }

    equation::CardArena m_Arena;
    equation::CardArena::Scope m_Scope{m_Arena};
};

}  // namespace test
