#include "board/layout/SpeechRoom.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/history/EquationTile.h"
#include "board/history/HistoryShutter.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/cards/SpecialCards.h"
#include "gui/screen/GUIUtility.h"
#include "gui/widgets/ButtonManager.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace engine;

namespace {

constexpr float kStride = 8;
constexpr Vector2 kSlotOfBracket{100, 90};
constexpr float kPullToWish = 0.3f;
constexpr float kCostOfHurdle = 400;
constexpr float kCostOfTail = 2;
constexpr float kBestTail = 20;

// What covering a square unit of it costs, in units of distance from the speaker.
struct Obstacle {
    Rect area;
    float weight;

    // Neither the bubble nor its tail may lie on it.
    bool IsHard() const { return weight >= 1; }
};

bool HasDeck() {
    return RunningLevel::instance->m_CardGroupDeck->Count() > 0;
}

bool HasHistory() {
    return RunningLevel::instance->levelPrototype->m_HistoryMode != levels::LevelPrototype::HistoryMode::No;
}

void AddScreen(std::vector<Obstacle>& obstacles) {
    const float width = gui::GUIUtility::IpadScreen().x;
    obstacles.push_back({{0, 0, 120, 110}, 0.1f});    // leaves and rocks, which lie over the bubble
    obstacles.push_back({{0, 0, width, 60}, 0.02f});  // the count of moves, and a lesson's words
    for (const gui::ButtonPtr& button : gui::ButtonManager::Instance().Buttons()) {
        obstacles.push_back({button->GetTrueRect2(), 1});
    }
    if (HasHistory()) {
        obstacles.push_back({{0, 0, width, HistoryShutter::kRolledUp.y + EquationTile::kHeight / 2}, 1});
    }
}

void AddDeck(std::vector<Obstacle>& obstacles) {
    const RunningLevel& level = *RunningLevel::instance;
    obstacles.push_back({level.ToolBarRect(), 1});
    for (const equation::Card* tool : level.m_CardGroupDeck->GetLCardInGroup()) {
        // With the hand that takes it.
        if (Is<equation::CardElementBubble>(tool)) obstacles.push_back({tool->m_WG2.Grown(50), 0.05f});
    }
    if (!HasDeck()) return;
    // The strip has room for many more cards than most decks hold.
    constexpr float kStep = 92;
    const Rect& strip = level.board.m_RectDeck;
    const Vector2 screen = gui::GUIUtility::IpadScreen();
    const float width = std::min(strip.width, kStep * static_cast<float>(level.m_CardGroupDeck->Count()));
    obstacles.push_back({Rect::Around({screen.x / 2, strip.Center().y}, {width, strip.height}), 1});
    // Where a tutorial lays the deck's card.
    if (!level.board.m_IsInLine) obstacles.push_back({{340, 0.47f * screen.y, 120, 110}, 0.1f});
}

void AddLine(std::vector<Obstacle>& obstacles) {
    const RunningLevel& level = *RunningLevel::instance;
    if (level.board.m_IsInLine) obstacles.push_back({level.GetEqtLine()->m_REqualSign, 1});
    for (const equation::CardGroupAdd* side : level.GetEqtLine()->Sides()) {
        for (const Rect& term : side->GetLRectVisible()) {
            obstacles.push_back({term, 5});
            // A tutorial's hand, and what it says of a double tap.
            obstacles.push_back({term.Moved({40, 70}), 0.01f});
            if (level.board.m_IsInLine) {
                obstacles.push_back({{term.x - 20, term.y - 55, term.width + 70, 45}, 0.03f});
            }
        }
    }
}

// Where a tutorial shows a slot for a card: round a box that the deck can free, and on the edges of a bracket.
void AddSlots(std::vector<Obstacle>& obstacles) {
    if (HasDeck()) {
        for (const equation::Card* box : LevelFunc::FindAllX()) {
            if (!Is<equation::CardGroupMult>(box->parent)) continue;
            const Rect& card = box->m_WG2;
            obstacles.push_back({card.Moved({-0.5f * card.width, 1.1f * card.height}), 1});
            obstacles.push_back({card.Moved({1.1f * card.width, 0}), 1});
        }
    }
    for (const equation::Card* bracket : LevelFunc::FindAllBubbleBrackets()) {
        const Rect& outline = bracket->m_WG2;
        obstacles.push_back({Rect::Around(outline.Center(), Vector2{0, outline.height} + kSlotOfBracket), 1});
    }
}

std::vector<Obstacle> FindObstacles() {
    std::vector<Obstacle> obstacles;
    AddScreen(obstacles);
    AddDeck(obstacles);
    AddLine(obstacles);
    // No hand teaches a move where the player looks after the lines.
    if (!HasHistory()) AddSlots(obstacles);
    return obstacles;
}

float AreaInCommon(const Rect& a, const Rect& b) {
    return std::max(0.0f, std::min(a.XMax(), b.XMax()) - std::max(a.x, b.x)) *
           std::max(0.0f, std::min(a.YMax(), b.YMax()) - std::max(a.y, b.y));
}

// The bubble leans within its room, so that two of the corners are free, also for a card. Upright strips follow it.
float AreaCovered(const Rect& room, const Obstacle& obstacle) {
    constexpr int kStrips = 4;
    constexpr Vector2 kStrip{0.23f, 0.78f};
    constexpr float kRise = 0.066f;
    if (!obstacle.IsHard()) return AreaInCommon(room, obstacle.area);
    float area = 0;
    for (int i = 0; i < kStrips; ++i) {
        const float fromMiddle = static_cast<float>(i) - (kStrips - 1) / 2.0f;
        const Vector2 shift = Scale({kStrip.x, -kRise}, room.Size()) * fromMiddle;
        area += AreaInCommon(Rect::Around(room.Center() + shift, Scale(kStrip, room.Size())), obstacle.area);
    }
    return area;
}

// The part of the way from the middle of `rect` that lies within it.
float ShareWithin(const Rect& rect, Vector2 way) {
    return std::min(DivideOr(rect.width / 2, std::abs(way.x), kInfinity),
                    DivideOr(rect.height / 2, std::abs(way.y), kInfinity));
}

// From rim to rim.
float TailLength(const Rect& room, const Rect& speaker) {
    const Vector2 way = speaker.Center() - room.Center();
    return way.Magnitude() * std::max(0.0f, 1 - ShareWithin(room, way) - ShareWithin(speaker, way));
}

// What the tail must not lie on: all cards but the speaker, and what is as good as one.
std::vector<Rect> FindHurdles(const std::vector<Obstacle>& obstacles, const Rect& speaker) {
    std::vector<Rect> hurdles;
    for (const equation::Card* card : RunningLevel::instance->GetEqtLine()->GetEqCard()) hurdles.push_back(card->m_WG2);
    for (const Obstacle& obstacle : obstacles) {
        if (obstacle.IsHard()) hurdles.push_back(obstacle.area);
    }
    std::erase_if(hurdles, [&](const Rect& hurdle) { return hurdle.Contains(speaker.Center()); });
    return hurdles;
}

// The tail runs from its full width to a point.
bool LiesOn(const Rect& card, Vector2 start, Vector2 way, float tailWidth) {
    constexpr int kSteps = 16;
    for (int step = 0; step < kSteps; ++step) {
        const float share = static_cast<float>(step) / kSteps;
        if (card.Grown((1 - share) * tailWidth / 2).Contains(start + way * share)) return true;
    }
    return false;
}

}  // namespace

Rect FindRoomForSpeech(const Rect& speaker, Vector2 size, float tailWidth) {
    const std::vector<Obstacle> obstacles = FindObstacles();
    const std::vector<Rect> hurdles = FindHurdles(obstacles, speaker);
    const Vector2 wish = speaker.Position() - Vector2{size.x / 2, size.y};
    // The dearest to work out comes last: most places are too dear long before.
    const auto cost = [&](const Rect& room, float most) {
        const Vector2 way = speaker.Center() - room.Center();
        float sum = Distance(room.Position(), wish) * kPullToWish;
        if (sum < most) sum += kCostOfTail * std::abs(TailLength(room, speaker) - kBestTail);
        for (const Obstacle& obstacle : obstacles) {
            if (sum < most) sum += obstacle.weight * AreaCovered(room, obstacle);
        }
        for (const Rect& hurdle : hurdles) {
            if (sum < most && LiesOn(hurdle, room.Center(), way, tailWidth)) sum += kCostOfHurdle;
        }
        return sum;
    };

    // The places that are tried include the one that is wished for.
    const Vector2 first = wish - kStride * Vector2{std::floor(wish.x / kStride), std::floor(wish.y / kStride)};
    const Vector2 last = gui::GUIUtility::IpadScreen() - size;
    Rect best = Rect::At({Clamp(wish.x, 0, last.x), Clamp(wish.y, 0, last.y)}, size);
    float least = cost(best, kInfinity);
    for (float y = first.y; y <= last.y; y += kStride) {
        for (float x = first.x; x <= last.x; x += kStride) {
            const Rect room = Rect::At({x, y}, size);
            if (const float sum = cost(room, least); sum < least) {
                best = room;
                least = sum;
            }
        }
    }
    return best;
}

}  // namespace board
