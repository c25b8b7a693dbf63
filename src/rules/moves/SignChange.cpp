#include "rules/moves/SignChange.h"

#include <algorithm>

#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kFlipSeconds = 0.5f;
constexpr float kSlideSeconds = 0.25f;

// The leaf that carries the sign, if there is one. Of a product's numbers above the bar that is the first 1,
// else the last -1, else the first.
Card* CardToTurn(Card* card) {
    if (Is<CardElementString>(card)) return card;
    const auto* product = As<CardGroupMult>(card);
    if (!product) return nullptr;

    Card* chosen = nullptr;
    for (Card* factor : product->Factors(kNumerator)) {
        const auto* number = As<CardElementNumber>(factor);
        if (number && number->m_PValue == 1) return factor;
        if (number && (!chosen || number->m_PValue == -1)) chosen = factor;
    }
    return chosen;
}

// The -1 is the first factor of the answer.
CardGroupMult* TimesMinusOne(Card* card) {
    auto* product = As<CardGroupMult>(card);
    if (!product) {
        product = MakeCard<CardGroupMult>();
        product->CopyPosInfo(card);
        product->Add(card);
    }
    product->Add(MakeNumber(-1), kNumerator, 0);
    product->ComputeLocal();
    product->ComputeGlobal({1, 1}, {});
    return product;
}

// A copy of the dragged card as it lies on the board, where the present copy is.
Card* NewCopy() {
    const RlRuleMgr& manager = RlRuleMgr::Instance();
    const Card* present = manager.m_CardDrag;
    Card* copy = manager.m_BoardCardDrag->CloneToCardDrag();
    copy->ShowCard(true);
    // A flip may have narrowed the present one, but leaves its height alone.
    copy->m_ZL2 = {present->m_ZL2.y, present->m_ZL2.y};
    copy->ComputeLocal();
    copy->m_WL2.SetPosition(present->m_WG2.Center() - engine::Scale(copy->m_WL2.Size(), copy->m_ZL2) / 2);
    copy->ComputeGlobal({1, 1}, {});
    return copy;
}

void PutUnderFinger(Card* copy) {
    Card*& dragged = RlRuleMgr::Instance().m_CardDrag;
    std::ranges::replace(RunningLevel::instance->m_LCardInde, +dragged, copy);
    dragged = copy;
}

void Play(ActionPtr action) {
    RunningLevel::instance->Actions().Add(std::move(action));
}

}  // namespace

Card* MakeOpposite(Card* card) {
    Card* leaf = CardToTurn(card);
    if (!leaf) return TimesMinusOne(card);
    leaf->Turn();
    return card;
}

void SignPreview::ShowOpposite() {
    Card* copy = NewCopy();
    if (Card* leaf = CardToTurn(copy)) {
        Flip(leaf);
    } else {
        CardGroupMult* product = TimesMinusOne(copy);
        Play(Make<ActionAnimAppears1>(product->Get(0), SlideDirection::Left, kSlideSeconds));
        copy = product;
    }
    PutUnderFinger(copy);
    m_HasChangedCopy = true;
}

void SignPreview::ShowOriginal() {
    Card* copy = NewCopy();
    if (Card* leaf = CardToTurn(copy)) {
        leaf->Turn();
        Flip(leaf);
    } else {
        CardGroupMult* product = TimesMinusOne(copy);
        Play(Make<ActionAnimKill1>(product->Get(0), SlideDirection::Right, kSlideSeconds));
        copy = product;
    }
    PutUnderFinger(copy);
}

void SignPreview::Drop() {
    if (m_HasChangedCopy) PutUnderFinger(NewCopy());
    *this = {};
}

void SignPreview::Flip(Card* leaf) {
    // Cut short in its first half, the last flip has left the very face that is wanted now.
    if (m_ActionCardTurn && !m_ActionCardTurn->m_IsCardTurned) {
        leaf->Turn();
        m_ActionCardTurn = nullptr;
        return;
    }
    m_ActionCardTurn = Make<ActionCardTurn>(leaf, kFlipSeconds);
    Play(m_ActionCardTurn);
}

}  // namespace rules
