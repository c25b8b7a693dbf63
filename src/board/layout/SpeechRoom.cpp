#include "board/layout/SpeechRoom.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;

namespace {

constexpr float kStride = 8;
constexpr Vector2 kSlotOfBracket{100, 90};

// What covering a square unit of it costs, in units of distance from the speaker.
struct Obstacle {
    Rect area;
    float weight;
};

bool HasDeck() {
    return RunningLevel::instance->m_CardGroupDeck->Count() > 0;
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
    const RunningLevel& level = *RunningLevel::instance;
    const Vector2 screen = gui::GUIUtility::IpadScreen();
    std::vector<Obstacle> obstacles{
        {level.ToolBarRect(), 1},
        {{0, 0, screen.x, 60}, 0.02f},                 // buttons and the count of moves
        {{screen.x / 2 - 200, 40, 400, 130}, 0.015f},  // the banner of a new move, for a moment
    };
    if (HasDeck()) obstacles.push_back({level.board.m_RectDeck, 1});
    if (level.board.m_IsInLine) {
        obstacles.push_back({level.GetEqtLine()->m_REqualSign, 1});
    } else if (HasDeck()) {
        obstacles.push_back({{340, 0.47f * screen.y, 120, 110}, 0.1f});  // where a tutorial lays the deck's card
    }
    for (const equation::CardGroupAdd* side : level.GetEqtLine()->Sides()) {
        for (const Rect& term : side->GetLRectVisible()) {
            obstacles.push_back({term, 5});
            obstacles.push_back({term.Moved({40, 70}), 0.01f});  // a tutorial's hand
        }
    }
    AddSlots(obstacles);
    return obstacles;
}

float AreaInCommon(const Rect& a, const Rect& b) {
    return std::max(0.0f, std::min(a.XMax(), b.XMax()) - std::max(a.x, b.x)) *
           std::max(0.0f, std::min(a.YMax(), b.YMax()) - std::max(a.y, b.y));
}

}  // namespace

Rect FindRoomForSpeech(const Rect& speaker, Vector2 size) {
    const std::vector<Obstacle> obstacles = FindObstacles();
    const auto isBelow = [&](const Rect& room) { return room.Center().y > speaker.Center().y; };
    const auto cost = [&](const Rect& room) {
        float sum = isBelow(room) ? kStride + Distance({room.Center().x, room.y}, {speaker.x, speaker.YMax()})
                                  : Distance({room.Center().x, room.YMax()}, speaker.Position());
        for (const Obstacle& obstacle : obstacles) sum += obstacle.weight * AreaInCommon(room, obstacle.area);
        return sum;
    };

    // The places that are tried include the one that is wished for.
    const Vector2 wish = speaker.Position() - Vector2{size.x / 2, size.y};
    const Vector2 first = wish - kStride * Vector2{std::floor(wish.x / kStride), std::floor(wish.y / kStride)};
    const Vector2 last = gui::GUIUtility::IpadScreen() - size;
    Rect best = Rect::At({}, size);
    for (float y = first.y; y <= last.y; y += kStride) {
        for (float x = first.x; x <= last.x; x += kStride)
            best = std::ranges::min(best, Rect::At({x, y}, size), {}, cost);
    }
    return isBelow(best) ? Rect{best.x, best.YMax(), best.width, -best.height} : best;
}

}  // namespace board
