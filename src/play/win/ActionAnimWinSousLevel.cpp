/*
 * Composes the movements of a winning box out of small actions: straight flights, flights in an
 * arc, and chewing as a row of squashes. The Create methods only build an action and return it;
 * the derived animation has to run it. Targets are worked out from where the card is at that
 * moment, so an action should be created when the card is ready to leave.
 */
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

constexpr float kArcIntoBox = 40;
constexpr float kFirstSpeedIntoBox = 400;
constexpr float kLastSpeedIntoBox = 700;

constexpr const char* kChewSound = "Sons/SndEff_A_SkelkEats";
constexpr float kSecondsPerSquash = 0.1f;
constexpr int kSquashCount = 8;

// The eight squashes run through the table twice: wide, small, tall, plain. Squash 5 takes entry
// 1, 0.9 both ways, and squash 7 takes the last, so the box ends at its normal zoom.
Vector2 SquashZoom(int squash) {
    constexpr std::array<Vector2, 4> kBite{{{1.22f, 1}, {0.9f, 0.9f}, {1, 1.22f}, {1, 1}}};
    return kBite[squash % kBite.size()] * gui::AppStatusManager::CardZoomFactor;
}

}  // namespace

Vector2 MiddleOfScreenFor(const Card& card) {
    const Vector2 halfMargin{static_cast<float>(card.m_DecalCardX / 2), static_cast<float>(card.m_DecalCardY / 2)};
    // On a screen 1024 wide, a card 200 wide with m_DecalCardX of 20 gets x = (1024 - 200) / 2 +
    // 10 = 422.
    return (GUIUtility::IpadScreen() - card.GetGlobalSize()) / 2 + halfMargin;
}

Vector2 ActionAnimWinSousLevel::CentreTarget(const Card& card) {
    // y grows downwards, so subtracting lifts the target.
    return MiddleOfScreenFor(card) - Vector2{0, kAboveTheMiddle * GUIUtility::GetScreenRefRatio()};
}

ActionPtr ActionAnimWinSousLevel::CreateAnimGoToCenter(Card* card) {
    return Make<ActionCardGoTo>(card, CentreTarget(*card), kBoxSpeed);
}

ActionPtr ActionAnimWinSousLevel::CreateAnimGoToCenterCurb(Card* card) {
    // In a series, so the card is destroyed only after its flight has ended.
    return Serie(
        {CreateAnimGoToPosParabola(card, CentreTarget(*card), kArcIntoBox, kFirstSpeedIntoBox, kLastSpeedIntoBox),
         Make<ActionCardDestroy>(card)});
}

ActionPtr ActionAnimWinSousLevel::CreateAnimGoToPosParabola(Card* card, Vector2 destination, float height,
                                                            float startSpeed, float endSpeed) {
    // The share of the height at the end of each quarter of the way.
    constexpr std::array<float, 4> kRises{0.625f, 1, 0.625f, 0};
    const auto flight = Serie({Sound("Sons/SndEff_A_CardsToBox")});
    // With a height of 40 and speeds from 400 to 700, the four legs end 25, 40, 25 and 0 above the
    // straight line, at speeds 400, 500, 600 and 700. The counter is a float because whole-number
    // division would turn (quarter + 1) / 4 into 0 for the first three legs.
    for (float quarter = 0; const float rise : kRises) {
        const Vector2 point = Lerp(card->GetGlobalPos(), destination, (quarter + 1) / 4) - Vector2{0, rise * height};
        flight->AddAction(Make<ActionCardGoTo>(card, point, Lerp(startSpeed, endSpeed, quarter / 3)));
        ++quarter;
    }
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
    // The list is to hold nothing but the eight squashes below.
    chew->m_LPosTarget.clear();
    for (int squash = 0; squash < kSquashCount; ++squash) {
        // The times count from the start of the picture: 0.1 for the first squash, 0.8 for the
        // last, which is just how long the picture is shown. The place stays the same throughout,
        // and only the zoom changes.
        const float time = static_cast<float>(squash + 1) * kSecondsPerSquash;
        chew->m_LPosTarget.push_back({.m_P = centre, .m_Zoom = SquashZoom(squash), .m_Time = time});
    }
    // Side by side: while a series waited for the sound, nothing would draw the box.
    return Parallel({Sound(kChewSound), chew});
}

Vector2 ActionAnimWinSousLevel::OpenBoxCentre(const Card* card) {
    const bool hasLid = gui::PrefMgr::m_Game != gui::PrefMgr::Game::Orvel;
    // With a lid, a card centred at (400, 300) has its picture centred at (405, 275).
    return card->m_WG2.Center() + (hasLid ? Vector2{5, -25} : Vector2{});
}

}  // namespace play
