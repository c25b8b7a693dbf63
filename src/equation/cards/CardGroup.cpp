/*
 * Keeps the signed entries of a group in order and spreads over the tree what concerns its cards.
 * Add and ReplaceChild set the child's parent, while removal leaves that pointer as it was.
 * Searches filter the direct children or walk down with ForEachBelow; simplification, layout and
 * drawing go down through virtual calls, and the classes below supply the steps that depend on the
 * kind of group. Passes in which a child may change the entries walk the copied list from
 * GetLCardInGroup, the others a live view.
 */
#include "equation/cards/CardGroup.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "engine/core/Errors.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/Cards.h"
#include "equation/cards/EntryMatching.h"

namespace equation {

using namespace engine;

namespace {

using Entry = CardGroup::EqtGroupElt;

// A lazy view of the entries, not a copy: adding or erasing entries during a walk would invalidate
// its iterators.
auto ChildrenOf(const CardGroup& group) {
    return group.m_LEqtGroupElt | std::views::transform(&Entry::m_Value);
}

// The limit itself is outside. With three entries Get accepts 0 to 2, while Add passes Count() + 1
// and so accepts 3 as well, which appends.
void CheckIndex(int index, int limit) {
    if (index < 0 || index >= limit) throw ArgumentError(fmt::format("Index {} is outside the group", index));
}

Card* LastWithSign(const CardGroup& group, bool sign) {
    const auto& entries = group.m_LEqtGroupElt;
    // Searching from the back makes the first hit the rightmost entry with that sign.
    const auto found = std::ranges::find(entries.rbegin(), entries.rend(), sign, &Entry::m_Positiv);
    return found == entries.rend() ? nullptr : found->m_Value;
}

template <class T>
std::vector<T*> TermsOfClass(const CardGroup& group) {
    std::vector<T*> found;
    for (Card* child : ChildrenOf(group)) {
        // The child's parent pointer is asked, not the class of the group, so the result is right
        // only while parenthood is up to date.
        if (Is<T>(child) && Is<CardGroupAdd>(child->parent)) found.push_back(Cast<T>(child));
    }
    return found;
}

template <class T>
std::vector<T*> AllBelow(const CardGroup& group) {
    std::vector<T*> found;
    group.ForEachBelow([&](Card* card) {
        if (T* wanted = As<T>(card)) found.push_back(wanted);
    });
    return found;
}

// Goes down through sums and stops at a product: in a + (b·c + d) it finds b·c, but a product
// inside a bracket that is itself a factor isn't reached.
void CollectOuterProducts(const CardGroup& group, std::vector<CardGroupMult*>& found) {
    for (Card* child : ChildrenOf(group)) {
        if (auto* product = As<CardGroupMult>(child)) found.push_back(product);
        if (const auto* sum = As<CardGroupAdd>(child)) CollectOuterProducts(*sum, found);
    }
}

// Order doesn't matter, but the signs do: a + b is like b + a, and not like a - b. As the counts
// are equal, finding a partner of its own for every entry of the other group is enough, and no
// search the other way is needed.
bool AreBuiltAlike(const CardGroup& group, const Card* other, bool (Card::*isAlike)(const Card*) const) {
    const auto* otherGroup = As<CardGroup>(other);
    if (!otherGroup || otherGroup->Class() != group.Class() || otherGroup->Count() != group.Count()) return false;

    EntryMatching matching{group};
    return std::ranges::all_of(otherGroup->m_LEqtGroupElt, [&](const Entry& wanted) {
        return matching.Take([&](const Entry& own) {
            // The pointer names a virtual method, so the class of the wanted card still decides
            // how the comparison is made.
            return own.m_Positiv == wanted.m_Positiv && (wanted.m_Value->*isAlike)(own.m_Value);
        });
    });
}

}  // namespace

CardGroup::CardGroup(CardClass cardClass) : Card(cardClass) {
    m_DecalCardX = m_DecalCardY = 0;
}

CardGroup* CardGroup::Clone() const {
    auto* copy = MakeCard<CardGroup>();
    copy->CopyFrom(*this);
    return copy;
}

// The copy method is virtual as well, so a child yields a card of its own class, and Add makes
// this group the parent. Entries are appended, hence the need for an empty group.
void CardGroup::CopyFrom(const CardGroup& source, Card* (Card::*copy)() const) {
    CopyGraphicInfo(&source);
    m_LEqtGroupElt.reserve(source.m_LEqtGroupElt.size());
    for (const Entry& entry : source.m_LEqtGroupElt) Add((entry.m_Value->*copy)(), entry.m_Positiv);
}

Card* CardGroup::Get(int index) const {
    CheckIndex(index, Count());
    return m_LEqtGroupElt[index].m_Value;
}

bool CardGroup::IsPositiv(int index) const {
    CheckIndex(index, Count());
    return m_LEqtGroupElt[index].m_Positiv;
}

// Looks for this very card, not for one of equal value; two cards that both read "a" have
// different positions.
int CardGroup::FindPositionOfCardInGroup(const Card* card) const {
    const auto found = std::ranges::find(m_LEqtGroupElt, card, &Entry::m_Value);
    return found == m_LEqtGroupElt.end() ? -1 : static_cast<int>(found - m_LEqtGroupElt.begin());
}

// The group itself doesn't count as contained.
bool CardGroup::ContainCardRecurs(const Card* card) const {
    return std::ranges::any_of(ChildrenOf(*this), [&](const Card* child) {
        return child == card || (child->IsAGroup() && Cast<CardGroup>(child)->ContainCardRecurs(card));
    });
}

bool CardGroup::CardIsPositiv(const Card* card) const {
    const int index = FindPositionOfCardInGroup(card);
    return index >= 0 && IsPositiv(index);
}

int CardGroup::CountPositiv(bool sign) const {
    return static_cast<int>(std::ranges::count(m_LEqtGroupElt, sign, &Entry::m_Positiv));
}

Card* CardGroup::GetLastPositiv() const {
    return LastWithSign(*this, true);
}

Card* CardGroup::GetLastNegativ() const {
    return LastWithSign(*this, false);
}

void CardGroup::Add(Card* card, bool positiv, At end) {
    Add(card, positiv, end == At::Front ? 0 : Count());
}

void CardGroup::Add(Card* card, bool positiv, int index) {
    // A -1 from FindPositionOfCardInGroup can thus be passed on without a test.
    if (index < 0) return;
    CheckIndex(index, Count() + 1);
    // Most groups stay this small, and so grow only once.
    if (m_LEqtGroupElt.capacity() == 0) m_LEqtGroupElt.reserve(4);
    m_LEqtGroupElt.insert(m_LEqtGroupElt.begin() + index, {positiv, card});
    // A former parent isn't told and keeps its entry, so the caller must remove or replace the
    // card there.
    card->parent = this;
}

// A card that isn't in the group is ignored.
void CardGroup::RemoveChild(const Card* child) {
    const int index = FindPositionOfCardInGroup(child);
    if (index >= 0) m_LEqtGroupElt.erase(m_LEqtGroupElt.begin() + index);
}

// The old card's parent is left alone. So the caller may first hang the old card under the new one
// and then swap them, as CardGroupAdd::ApplyDiv does.
void CardGroup::ReplaceChild(const Card* oldOne, Card* newOne) {
    const int index = FindPositionOfCardInGroup(oldOne);
    if (index < 0) return;
    m_LEqtGroupElt[index].m_Value = newOne;
    newOne->parent = this;
}

// Rebuilds the parent pointers from here down, for code that reads them, such as TermsOfClass.
void CardGroup::ComputeParenthood(Card* newParent) {
    parent = newParent;
    for (Card* child : ChildrenOf(*this)) child->ComputeParenthood(this);
}

CardList CardGroup::GetLCardInGroup() const {
    const auto children = ChildrenOf(*this);
    return {children.begin(), children.end()};
}

std::vector<Rect> CardGroup::GetLRectVisible() const {
    std::vector<Rect> rects;
    for (const Card* child : ChildrenOf(*this)) rects.push_back(child->GetVisibleCardRect());
    return rects;
}

std::vector<CardElementNumber*> CardGroup::GetLNumCard() const {
    return TermsOfClass<CardElementNumber>(*this);
}

std::vector<CardElementString*> CardGroup::GetLNumOrStrCard() const {
    return TermsOfClass<CardElementString>(*this);
}

std::vector<CardGroupAdd*> CardGroup::GetLGpBracket() const {
    std::vector<CardGroupAdd*> brackets;
    for (Card* child : ChildrenOf(*this)) {
        // A sum counts as a bracket while its m_CanSimplify is off.
        if (auto* sum = As<CardGroupAdd>(child); sum && !sum->m_CanSimplify) brackets.push_back(sum);
    }
    return brackets;
}

CardList CardGroup::GetAllChildRecus() const {
    // Asking for Card matches everything below, so the groups have to be dropped afterwards.
    CardList leaves = AllBelow<Card>(*this);
    std::erase_if(leaves, [](const Card* card) { return card->IsAGroup(); });
    return leaves;
}

std::vector<CardGroupAdd*> CardGroup::GetLGpAddRecursiv() const {
    return AllBelow<CardGroupAdd>(*this);
}

std::vector<CardGroupMult*> CardGroup::GetLGpMultRecursiv() const {
    return AllBelow<CardGroupMult>(*this);
}

std::vector<CardGroupMult*> CardGroup::GetLGpMult() const {
    std::vector<CardGroupMult*> products;
    CollectOuterProducts(*this, products);
    return products;
}

std::vector<CardElementComplex*> CardGroup::GetLGpCpx() const {
    return AllBelow<CardElementComplex>(*this);
}

// The group adds nothing of its own, so an empty one counts 0.
int CardGroup::CountElt() const {
    int count = 0;
    for (const Card* child : ChildrenOf(*this)) count += child->CountElt();
    return count;
}

// Compares the class exactly, unlike Is: a number isn't counted as a String card, although it is a
// kind of leaf.
int CardGroup::CountCard(CardClass exactClass) const {
    int count = 0;
    ForEachBelow([&](const Card* card) { count += card->Class() == exactClass ? 1 : 0; });
    return count;
}

void CardGroup::CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) {
    for (Card* child : ChildrenOf(*this)) child->CollectCard(found, pattern, look);
}

bool CardGroup::IsIdentic(const Card* other) const {
    return AreBuiltAlike(*this, other, &Card::IsIdentic);
}

bool CardGroup::IsIdentic_Undo(const Card* other) const {
    return AreBuiltAlike(*this, other, &Card::IsIdentic_Undo);
}

std::string CardGroup::ToString() const {
    std::string text = Card::ToString();
    for (const Entry& entry : m_LEqtGroupElt) {
        text += fmt::format(" EqtGroupElt: Positiv {} Value:{}", entry.m_Positiv, entry.m_Value->ToString());
    }
    return text;
}

// Children are finished first, then pairs are cancelled one by one until none is left. The loop
// ends only if a success leaves less to cancel; in a sum, each one takes away an entry.
void CardGroup::SimplifyIdenticNumbersInAdd() {
    for (Card* child : GetLCardInGroup()) child->SimplifyIdenticNumbersInAdd();
    while (SimplifyOneIdenticNumberInAdd()) {
    }
}

void CardGroup::SimplifyIdenticNumbersInMult() {
    for (Card* child : GetLCardInGroup()) child->SimplifyIdenticNumbersInMult();
    while (SimplifyOneIdenticNumberInMult()) {
    }
}

void CardGroup::AddRemoveZero() {
    // Stopping here also keeps the zeros deeper inside a group that can't be simplified.
    if (!m_CanSimplify) return;
    for (Card* child : GetLCardInGroup()) child->AddRemoveZero();
}

void CardGroup::MultRemoveOne() {
    for (Card* child : GetLCardInGroup()) child->MultRemoveOne();
}

void CardGroup::CheckBrackets() {
    for (Card* child : ChildrenOf(*this)) child->CheckBrackets();
}

// The group's own values must be set first, as the children are placed from its global zoom and
// position.
void CardGroup::ComputeGlobal(Vector2 zoom, Vector2 origin) {
    Card::ComputeGlobal(zoom, origin);
    for (Card* child : ChildrenOf(*this)) child->ComputeGlobal(m_ZG2, GetGlobalPos());
}

Card* CardGroup::FindCardAtPos(Vector2 where, float zoom) {
    // DrawCard goes from left to right, so the later card lies on top and has to be found first.
    for (Card* child : ChildrenOf(*this) | std::views::reverse) {
        if (Card* found = child->FindCardAtPos(where, zoom)) return found;
    }
    return nullptr;
}

// distMin is shared by the whole walk. If the group's own test answers null, its children aren't
// asked; otherwise the last child to answer replaces the earlier result.
Card* CardGroup::FindNearestCardAtPos(float& distMin, Vector2 where) {
    Card* nearest = Card::FindNearestCardAtPos(distMin, where);
    if (!nearest) return nullptr;
    for (Card* child : ChildrenOf(*this)) {
        if (Card* found = child->FindNearestCardAtPos(distMin, where)) nearest = found;
    }
    return nearest;
}

bool CardGroup::IsMoving() const {
    return std::ranges::any_of(ChildrenOf(*this), &Card::IsMoving);
}

void CardGroup::DrawCard() {
    // Hides the children too, whatever their own m_ShowCard says.
    if (!m_ShowCard) return;
    for (Card* child : ChildrenOf(*this)) child->DrawCard();
}

// Takes the squared distance from opaque black, alpha included. Black at half alpha gives 0.25 and
// is used as it is; a distance of almost nothing means that no colour was set, and the current GUI
// colour serves.
Color CardGroup::CurrentSignColor() const {
    const Color offBlack = m_SignColor - Color::Black();
    const Color squares = offBlack * offBlack;
    return squares.r + squares.g + squares.b + squares.a < 1e-10f ? GUI::Color() : m_SignColor;
}

void CardGroup::ShowCard(bool show) {
    Card::ShowCard(show);
    for (Card* child : ChildrenOf(*this)) child->ShowCard(show);
}

// Unlike SetAlpha, this leaves the group's own state alone and reaches just the children.
void CardGroup::SetPhantom(bool isPhantom) {
    for (Card* child : ChildrenOf(*this)) child->SetPhantom(isPhantom);
}

void CardGroup::SetAlpha(float alpha) {
    Card::SetAlpha(alpha);
    for (Card* child : ChildrenOf(*this)) child->SetAlpha(alpha);
}

void CardGroup::BlockCardInput(bool blocked) {
    Card::BlockCardInput(blocked);
    for (Card* child : ChildrenOf(*this)) child->BlockCardInput(blocked);
}

// A plain group stores nothing and passes the call on to child groups; CardGroupAdd keeps the flag
// for its bracket.
void CardGroup::FreezeBubbleAnimRecursive(bool freeze) {
    for (Card* child : ChildrenOf(*this)) {
        if (auto* group = As<CardGroup>(child)) group->FreezeBubbleAnimRecursive(freeze);
    }
}

void CardGroup::ReloadTex() {
    for (Card* child : ChildrenOf(*this)) child->ReloadTex();
}

void CardGroup::Kill() {
    Card::Kill();
    // Each child decides for itself, and a leaf such as "x" declines. The walk is live, so a
    // child's Kill must not take it out of this group.
    for (Card* child : ChildrenOf(*this)) child->Kill();
}

}  // namespace equation
