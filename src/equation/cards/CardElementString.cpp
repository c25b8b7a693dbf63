/*
 * Builds, compares, turns over and draws the leaves of a card tree. The value text leads: SetValue
 * finds the catalogue kind for text and style, and TakeValue derives the face side, margins and
 * sizes from both. Comparisons read the texts, with a check on style where value counts, and pass
 * groups and complex cards the question from their own side. DrawCardOnly refreshes m_Tex from
 * Face, and the next ComputeLocal measures that picture.
 */
#include "equation/cards/CardElementString.h"

#include <fmt/format.h>

#include "actions/ActionBase.h"
#include "engine/core/Log.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/app/AppStatusManager.h"
#include "gui/math/GeometryUtility.h"

namespace equation {

using namespace engine;

namespace {

// A leaf keeps this size until TakeValue finds a picture to measure.
constexpr Vector2 kSizeWithoutFace{128, 128};
constexpr Vector2 kShadowSize{128, 128};

const LazyTexture kShadow{"Images/Cartes/carteOmbr1"};
const LazyTexture kLock{"Images/Fx/zeroSeul"};

// One-sided: "-a" is the minus of "a", but "a" isn't the minus of "-a". A caller that wants either
// order asks twice, as IsOppositeValue_LL does.
bool IsMinusOf(std::string_view text, std::string_view other) {
    return text.starts_with('-') && text.substr(1) == other;
}

}  // namespace

CardElementString::CardElementString(CardClass cardClass, CardType style) : Card(cardClass) {
    // The style must be in place before SetValue runs, because the catalogue look-up uses it.
    m_CardType = style;
    m_WL2 = m_WG2 = Rect::At({}, kSizeWithoutFace);
    m_ZL2 = gui::AppStatusManager::GetCardZoomVector();
}

CardElementString::CardElementString(std::string_view value, CardType style) : CardElementString(kClass, style) {
    SetValue(value);
}

// The lock and a running action stay with the source; the copy starts with the defaults of
// m_Locked and m_ActionDraw.
CardElementString::CardElementString(CopyOf, const CardElementString& source)
    : Card(source.Class()), prototype(source.prototype), m_StrValue(source.m_StrValue) {
    CopyGraphicInfo(&source);
    m_ShowCard = source.m_ShowCard;
    m_InputCardBlocked = source.m_InputCardBlocked;
}

CardElementString* CardElementString::Clone() const {
    return MakeCard<CardElementString>(CopyOf{}, *this);
}

CardElementString* CardElementString::GetOpposite() const {
    // For "0" this is a plain copy, since Turn leaves zero alone.
    CardElementString* opposite = Clone();
    opposite->Turn();
    return opposite;
}

// Numbers are leaves too, so they are taken out before the styles are compared. Two styles other
// than Pokemon count as compatible, even when they differ.
bool CardElementString::AreCompatibleTypeForSimplification(const Card* first, const Card* second) {
    const auto hasStyle = [](const Card* card) { return Is<CardElementString>(card) && !Is<CardElementNumber>(card); };
    if (!hasStyle(first) || !hasStyle(second)) return true;
    return (first->m_CardType == CardType::Pokemon) == (second->m_CardType == CardType::Pokemon);
}

// Style plays no part here: a Pokemon "a" and a letter "a" are identic, though IsSameValue tells
// them apart.
bool CardElementString::IsIdentic(const Card* other) const {
    const auto* leaf = As<CardElementString>(other);
    return leaf && leaf->m_StrValue == m_StrValue;
}

bool CardElementString::IsSameValue(const Card* other) const {
    return AreCompatibleTypeForSimplification(this, other) && IsIdentic(other);
}

bool CardElementString::IsOppositeValue(const Card* other) const {
    if (const auto* leaf = As<CardElementString>(other)) {
        return AreCompatibleTypeForSimplification(this, leaf) && IsOppositeValue_LL(leaf);
    }
    // A product is asked from its side. Other groups get false here, while CompareAbsoluteValue
    // does put the question to a sum.
    return Is<CardGroupMult>(other) && other->CompareAbsoluteValue(this) == ComparedAbsoluteValue::OppositeSign;
}

bool CardElementString::IsOppositeValue_LL(const CardElementString* other) const {
    return IsMinusOf(m_StrValue, other->m_StrValue) || IsMinusOf(other->m_StrValue, m_StrValue);
}

Card::ComparedAbsoluteValue CardElementString::CompareAbsoluteValue(const Card* other) const {
    // The other card now gets this leaf as its argument. Its answer for a leaf must not hand the
    // question straight back, or the two would call each other without end.
    if (Is<CardGroupMult>(other) || Is<CardGroupAdd>(other) || Is<CardElementComplex>(other)) {
        return other->CompareAbsoluteValue(this);
    }
    return CompareBySameAndOpposite(other);
}

Card::ComparedAbsoluteValue CardElementString::CompareBySameAndOpposite(const Card* other) const {
    if (IsSameValue(other)) return ComparedAbsoluteValue::SameSign;
    return IsOppositeValue(other) ? ComparedAbsoluteValue::OppositeSign : ComparedAbsoluteValue::DifferentValue;
}

void CardElementString::CollectCard(CardList& found, const CardElementString* pattern, LookInCpx) {
    // The pattern is expected without its minus: "a" finds both "a" and "-a", but "-a" doesn't
    // find "a".
    if (m_StrValue == pattern->m_StrValue || IsMinusOf(m_StrValue, pattern->m_StrValue)) found.push_back(this);
}

std::string CardElementString::PrintAsJSON() const {
    // The name comes from the kind and the minus from the side shown, not from m_StrValue, so the
    // card needs a kind here.
    return m_IsRecto ? prototype->m_CardName : '-' + prototype->m_CardName;
}

std::string CardElementString::ToString() const {
    return fmt::format("{}, StrValue: {}", Card::ToString(), m_StrValue);
}

const Texture* CardElementString::Face() const {
    if (m_TexOverride) return m_TexOverride;
    return prototype ? prototype->GetTexture(m_IsRecto) : nullptr;
}

void CardElementString::SetValue(std::string_view value) {
    TakeValue(value, CardPrototypeBank::FindCardPto(value, m_CardType));
}

// Text and side are taken over even when there is no kind; margins and sizes then keep their
// former values.
void CardElementString::TakeValue(std::string_view value, const CardPrototype* kind) {
    m_StrValue = value;
    m_IsRecto = !m_StrValue.starts_with('-');
    prototype = kind;
    if (!kind) {
        m_Tex = nullptr;
        return;
    }

    m_DecalCardX = kind->m_DecalCardX;
    m_DecalCardY = kind->m_DecalCardY;
    // A picture that is already there stays for now, so after a Turn the sizes come from the
    // former side until DrawCardOnly fetches the new face.
    if (!m_Tex) m_Tex = Face();
    if (m_Tex) {
        m_WL2.SetSize(m_Tex->Size());
        m_WG2.SetSize(m_Tex->Size());
    } else if (m_StrValue != "0") {
        Log::Info(fmt::format("Texture in Proto of Card ({}) not found", m_StrValue));
    }
}

void CardElementString::Turn() {
    if (m_StrValue == "0") return;
    // Both branches build a new string, so the view that SetValue gets doesn't point into the
    // m_StrValue being overwritten. "-x" becomes "x", and "x" becomes "-x".
    SetValue(m_StrValue.starts_with('-') ? m_StrValue.substr(1) : '-' + m_StrValue);
}

// The tree isn't touched: the caller has to put the product in this card's place, as
// CardGroupAdd::Negate does with ReplaceChild.
Card* CardElementString::Negate() {
    // A clone, so that a created card goes on standing for its expression.
    Card* factor = Clone();
    auto* product = MakeCard<CardGroupMult>();
    product->Add(MakeCard<CardElementNumber>(-1, m_CardType));
    product->Add(factor);
    product->CopyGraphicInfo(this);
    return product;
}

Vector2 CardElementString::ComputeLocal() {
    // The margin is left out of the layout size: a picture 128 wide with a margin of 8 and a
    // factor of 0.5 gives 60. Without a picture the last size stands.
    if (m_Tex) m_OrigineSize = (m_Tex->Size() - Margin()) * gui::AppStatusManager::CardZoomFactor;
    m_WL2.SetSize(m_OrigineSize);
    return m_OrigineSize;
}

void CardElementString::DrawShadow() {
    // A borrowed picture may be see-through, and the shadow would show in it.
    const bool isOpaque = prototype && !prototype->m_IsTransparent && !m_TexOverride;
    const bool isSolid = m_ShowCard && !m_IsPhantom && m_Color.a >= 1 && isOpaque;
    if (isSolid && m_ShowShadow && !Is<CardElementBubble>(this)) {
        DrawPicture(Rect::At(GetGlobalPos(), Scale(m_ZG2, kShadowSize)), kShadow);
    }
}

void CardElementString::DrawCardOnly() {
    // Done before the visibility test, so that a hidden card still has the right picture for
    // ComputeLocal to measure.
    m_Tex = Face();
    if (!m_ShowCard) return;

    // Layout left the margin out, so it is added back here for the picture to cover its full size.
    const Rect withMargin = Rect::At(GetGlobalPos() + m_GraphicDecalage, GetGlobalSize() + Scale(m_ZG2, Margin()));
    GUI::SetColor(m_IsPhantom ? m_Color.WithAlpha(m_Color.a / 2) : m_Color);
    DrawCardOnly_LL(gui::GUIUtility::AdaptToScreenRect(withMargin));
    // The GUI colour outlives this call, and would tint the halo and whatever is drawn next.
    GUI::SetColor(Color::White());

    if (m_IsSnapSelected) {
        DrawPicture(m_WG2, m_TexSnapSelected);
    } else if (m_IsSnapPossible) {
        DrawPicture(m_WG2, m_TexSnap);
    }
}

void CardElementString::DrawCardOnly_LL(const Rect& device) {
    // Without a picture the pending action isn't run either; it stays until the card has a face.
    if (!m_Tex) return;
    GUI::DrawTexture(device, m_Tex);
    if (m_Locked && kLock) {
        DrawPicture(gui::GeometryUtility::SyncRectCenter(Rect::At({}, Scale(m_ZG2, kLock->Size())), m_WG2), kLock);
    }
    if (m_ActionDraw && !m_ActionDraw->OnGUI()) m_ActionDraw.reset();
}

void CardElementString::ReloadTex() {
    // Just the kind is looked up again; m_Tex follows at the next DrawCardOnly.
    prototype = CardPrototypeBank::FindCardPto(m_StrValue, m_CardType);
}

void CardElementString::Kill() {
    const bool isBox = m_StrValue == "x" || m_StrValue == "-x";
    // Boxes and the catalogue's own cards outlive a Kill that reaches them through their group, so
    // they leave before anything is reset.
    if (isBox || CardArena::OfCatalogue().Owns(this)) return;
    Card::Kill();
    m_TexOverride = nullptr;
    m_ActionDraw.reset();
}

Vector2 CardElementString::Margin() const {
    return {static_cast<float>(m_DecalCardX), static_cast<float>(m_DecalCardY)};
}

}  // namespace equation
