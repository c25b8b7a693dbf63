#include "play/win/ActionAnimWinSousLevel.h"

#include <array>

#include "actions/ActionShowTexture.h"
#include "actions/Compose.h"
#include "board/animations/ActionCardGoTo.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/TreeEdits.h"
#include "equation/cards/Card.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/GUIUtility.h"

namespace play {

using namespace actions;
using namespace board;
using namespace engine;
using equation::Card;
using gui::GUIUtility;

namespace {

constexpr float kAboveTheMiddle = 100;
constexpr float kBoxSpeed = 800;

// A point of a card's way into the box.
struct Waypoint {
    float share;
    float rise;
    float speed;
};
constexpr std::array<Waypoint, 4> kArc{{{0.25f, 25, 400}, {0.5f, 40, 500}, {0.75f, 25, 600}, {1, 0, 700}}};

constexpr const char* kChewSound = "Sons/SndEff_A_SkelkEats";
constexpr float kSecondsPerSquash = 0.1f;
constexpr int kSquashCount = 8;

Vector2 SquashZoom(int squash) {
    constexpr std::array<Vector2, 4> kBite{{{1.22f, 1}, {0.9f, 0.9f}, {1, 1.22f}, {1, 1}}};
    return kBite[squash % kBite.size()] * gui::AppStatusManager::CardZoomFactor;
}

Vector2 CentreTarget(const Card& card) {
    const Vector2 halfMargin{static_cast<float>(card.m_DecalCardX / 2), static_cast<float>(card.m_DecalCardY / 2)};
    return (GUIUtility::IpadScreen() - card.GetGlobalSize()) / 2 + halfMargin -
           Vector2{0, kAboveTheMiddle * GUIUtility::GetScreenRefRatio()};
}

}  // namespace

ActionPtr ActionAnimWinSousLevel::CreateAnimGoToCenter(Card* card) {
    return Make<ActionCardGoTo>(card, CentreTarget(*card), kBoxSpeed);
}

ActionPtr ActionAnimWinSousLevel::CreateAnimGoToCenterCurb(Card* card) {
    const auto flight = Serie({Sound("Sons/SndEff_A_CardsToBox")});
    for (const auto& [share, rise, speed] : kArc) {
        const Vector2 point = Lerp(card->GetGlobalPos(), CentreTarget(*card), share) - Vector2{0, rise};
        flight->AddAction(Make<ActionCardGoTo>(card, point, speed));
    }
    flight->AddAction(Make<ActionCardDestroy>(card));
    return flight;
}

ActionPtr ActionAnimWinSousLevel::CreateActionBlurp(Card* card) {
    const auto chew = Serie({gui::PrefMgr::m_Game == gui::PrefMgr::Game::CV ? Sound(kChewSound) : nullptr});
    for (int squash = 0; squash < kSquashCount; ++squash) {
        chew->AddAction(Make<ActionCardZoom>(card, SquashZoom(squash), kSecondsPerSquash));
    }
    return chew;
}

ActionPtr ActionAnimWinSousLevel::CreateActionBlurp(const Card* card, const Texture* texture) {
    const Vector2 centre = OpenBoxCentre(card);
    const auto chew = Make<ActionShowTexture>(centre, Vector2{1, 1}, texture, kSquashCount * kSecondsPerSquash);
    chew->m_DoPosCenteredZoom = true;
    chew->m_LPosTarget.clear();
    for (int squash = 0; squash < kSquashCount; ++squash) {
        const float time = static_cast<float>(squash + 1) * kSecondsPerSquash;
        chew->m_LPosTarget.push_back({.m_P = centre, .m_Zoom = SquashZoom(squash), .m_Time = time});
    }
    // Side by side: while a series waited for the sound, nothing would draw the box.
    return Parallel({Sound(kChewSound), chew});
}

Vector2 ActionAnimWinSousLevel::OpenBoxCentre(const Card* card) {
    return card->m_WG2.Center() + Vector2{5, -25};
}

}  // namespace play
