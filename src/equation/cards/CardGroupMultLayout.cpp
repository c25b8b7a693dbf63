// A product on the board: its two rows, the dots and the bar, and the gaps that take a dragged card.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/imgui/GUI.h"
#include "equation/cards/CardGroupMult.h"
#include "equation/cards/CardHost.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "gui/app/AppStatusManager.h"

namespace equation {
namespace {

using engine::Rect;
using engine::Vector2;
using Art = CardMultiplicationDivisionUtility;

// A gap is a flat strip across the middle of its row.
constexpr float kGapTop = 3.0f / 8;
constexpr float kGapHeight = 1.0f / 4;
// Its width, as a share of the width of the factor beside it.
constexpr float kNarrowGap = 0.5f;
constexpr float kWideGap = 1;

constexpr float kCardSize = gui::AppStatusManager::CardSize;
constexpr float kSamePointSqrDistance = 1e-10f;

bool IsSliding(const Card* factor) {
    return factor->m_PercentMvtBehindX != 0;
}

// A factor that slides behind its neighbour gives up its room as it goes.
float RoomFor(const Card* factor, float zoom) {
    return factor->m_OrigineSize.x * zoom * (1 - std::abs(factor->m_PercentMvtBehindX));
}

Rect GapAt(float x, const Rect& factor, float widthShare) {
    const float width = std::min(factor.width, kCardSize) * widthShare;
    return {x - width / 2, factor.y + factor.height * kGapTop, width, factor.height * kGapHeight};
}

void AppendGapsAround(const std::vector<Rect>& factors, std::vector<Rect>& gaps) {
    if (factors.empty()) return;
    // In a line the next term is close by; on a half board there is room at both ends.
    const float outerShare = CardHost::Current().IsInLine() ? kNarrowGap : kWideGap;
    for (const Rect& factor : factors) gaps.push_back(GapAt(factor.x, factor, gaps.empty() ? outerShare : kNarrowGap));
    gaps.push_back(GapAt(factors.back().XMax(), factors.back(), outerShare));
}

}  // namespace

Vector2 CardGroupMult::ComputeLocal() {
    m_Rows = {};
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        Card* factor = entry.m_Value;
        factor->ComputeLocal();
        Row& row = m_Rows[RowOf(entry)];
        row.end += RoomFor(factor, m_ZoomChildren);
        const float height = factor->m_OrigineSize.y * m_ZoomChildren;
        if (height > row.height) row.height = height * (1 - std::abs(factor->m_PercentMvtBehindY));
    }
    m_OrigineSize = {std::max(m_Rows[0].end, m_Rows[1].end), StackRows()};
    m_WL2.SetSize(m_OrigineSize);

    // Each row starts again where it comes out centred, and grows by its factors.
    for (Row& row : m_Rows) row.end = (m_OrigineSize.x - row.end) / 2;
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        Card* factor = entry.m_Value;
        Row& row = m_Rows[RowOf(entry)];
        const Vector2 size = factor->m_OrigineSize;
        factor->m_WL2.x = row.end + size.x * std::min(factor->m_PercentMvtBehindX, 0.0f);
        factor->m_WL2.y = row.top + (row.height - size.y) / 2 + size.y * factor->m_PercentMvtBehindY;
        factor->m_ZL2 = {m_ZoomChildren, m_ZoomChildren};
        row.end += RoomFor(factor, m_ZoomChildren);
    }
    return m_OrigineSize;
}

// Sets the tops of the rows and answers the height of the whole.
float CardGroupMult::StackRows() {
    auto& [above, below] = m_Rows;
    if (below.height <= 0) return above.height;

    float height = above.height + below.height + Art::InterBarre;
    if (!m_PatchAnimFactoDev && above.height != below.height) {
        // Equal halves keep the bar level with the signs of the sum around.
        height = 2 * std::max(above.height, below.height);
        above.top = std::max(below.height - above.height, 0.0f);
    }
    below.top = above.top + above.height + Art::InterBarre;
    return height;
}

void CardGroupMult::ComputeGlobal(Vector2 zoom, Vector2 origin) {
    CardGroup::ComputeGlobal(zoom, origin);
    ComputeCenteredRectNumDen();
}

void CardGroupMult::ComputeCenteredRectNumDen() {
    const auto& [above, below] = m_Rows;
    const float width = std::max(above.end, below.end);
    const auto onScreen = [&](const Row& row, float top, float height) {
        const Vector2 corner = engine::Scale(m_ZG2, {(width - row.end) / 2, top});
        return Rect::At(GetGlobalPos() + corner, engine::Scale(m_ZG2, {row.end, height}));
    };
    m_RNum = onScreen(above, 0, above.top + above.height);
    m_RDen =
        onScreen(below, above.top + (above.height + kCardSize) / 2 + Art::InterBarre * m_ZoomChildren, below.height);
}

void CardGroupMult::CollectFactorRects() {
    for (auto& rects : m_LRect) rects.clear();
    for (const EqtGroupElt& entry : m_LEqtGroupElt)
        m_LRect[RowOf(entry)].push_back(entry.m_Value->GetVisibleCardRect());
}

void CardGroupMult::DrawCard() {
    CollectFactorRects();
    if (!m_ShowCard) return;
    // A factor that slides behind the others also lies under their shadows.
    DrawCardMovingBehind();
    DrawCardShadow();
    DrawCardInFront();

    const engine::GUIScope signColor{CurrentSignColor()};
    const Vector2 signZoom = m_ZG2 * m_ZoomSignFactor;
    if (Art::CanDrawMultiplyBouton()) DrawButtons(signZoom);
    if (m_ShowDivisionBar && !m_LRect[kDenominatorRow].empty() && Art::CanDrawDivisionBar()) {
        Art::DrawDivisionBarBetween(m_RNum, m_RDen, signZoom);
    }
}

void CardGroupMult::DrawCardMovingBehind() {
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        if (entry.m_Value->m_IsBehind) entry.m_Value->DrawCard();
    }
}

void CardGroupMult::DrawCardShadow() {
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        if (!entry.m_Value->m_IsBehind) entry.m_Value->DrawShadow();
    }
}

void CardGroupMult::DrawCardInFront() {
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        if (!entry.m_Value->m_IsBehind) entry.m_Value->DrawCard();
    }
}

// A dot before every factor but the first of its row, unless that factor slides, or the very first slides behind it.
void CardGroupMult::DrawButtons(Vector2 zoom) const {
    std::array<const Card*, 2> previous{};
    for (int i = 0; i < Count(); ++i) {
        const Card* factor = Get(i);
        const Card* left = std::exchange(previous[RowOf(m_LEqtGroupElt[i])], factor);
        if (!left || IsSliding(factor) || (i == 1 && IsSliding(left))) continue;
        Art::DrawMultiplyBoutonBetween(left->GetVisibleCardRect(), factor->GetVisibleCardRect(), zoom);
    }
}

void CardGroupMult::ComputeLRectInter() {
    CollectFactorRects();
    for (const int row : {kNumeratorRow, kDenominatorRow}) {
        m_LRInter[row].clear();
        AppendGapsAround(m_LRect[row], m_LRInter[row]);
    }

    // Without a denominator, one wide gap under the whole product starts it.
    const std::vector<Rect>& above = m_LRect[kNumeratorRow];
    if (!m_LRect[kDenominatorRow].empty() || above.empty()) return;
    const float left = above.front().x;
    const float top = GetVisibleCardRect().YMax() + kCardSize * kGapTop;
    m_LRInter[kDenominatorRow].push_back({left, top, above.back().XMax() - left, kCardSize / 2});
}

int CardGroupMult::FindRectInter(int row, const Rect& gap) const {
    const auto& gaps = m_LRInter.at(row);
    return InsertionIndex(row, std::ranges::find(gaps, gap) - gaps.begin());
}

int CardGroupMult::FindRectInter(int row, Vector2 gapCentre) const {
    const auto& gaps = m_LRInter.at(row);
    const auto found = std::ranges::find_if(
        gaps, [&](const Rect& gap) { return (gap.Center() - gapCentre).SqrMagnitude() < kSamePointSqrDistance; });
    return InsertionIndex(row, found - gaps.begin());
}

int CardGroupMult::InsertionIndex(int row, std::size_t gap) const {
    if (gap >= m_LRInter[row].size()) return -1;
    const std::size_t entriesBefore = row == kDenominatorRow ? m_LRect[kNumeratorRow].size() : 0;
    return static_cast<int>(entriesBefore + gap);
}

bool CardGroupMult::IsCardAtEqLineExtremity(const Card* card, End end) const {
    const int index = FindPositionOfCardInGroup(card);
    if (index < 0) return false;
    return std::ranges::none_of(m_LEqtGroupElt, [&, row = IsPositiv(index)](const EqtGroupElt& other) {
        const float offset = other.m_Value->m_WL2.x - card->m_WL2.x;
        return other.m_Positiv == row && (end == End::Left ? offset < 0 : offset > 0);
    });
}

}  // namespace equation
