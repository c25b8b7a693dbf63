/*
 * Composes the whole feast as one tree of actions, once the box has landed, and lets OnGUI play
 * it. From then on the timing lies in the waits and running delays of the tree, not in the states.
 * Positions, verdicts and m_DoSkelkTransform are read while the tree is built, so they have to be
 * final before the box arrives; the flags for the popup are raised by steps inside the tree as it
 * plays.
 */
#include "play/win/ActionAnimWinSousLevel3.h"

#include <algorithm>
#include <string>
#include <utility>

#include "actions/ActionShowText.h"
#include "actions/ActionShowTexture.h"
#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardShow.h"
#include "board/animations/TreeEdits.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardGroupAdd.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/LevelPrototype.h"
#include "play/LevelResult.h"
#include "play/win/WinColors.h"

namespace play {

using namespace actions;
using namespace board;
using namespace engine;
using equation::Card;
using equation::CardList;
using gui::FontManager;
using gui::GUIUtility;

namespace {

// All in seconds.
constexpr float kBeforeOpening = 0.25f;
constexpr float kBeforeTheMeal = 0.5f;
constexpr float kBetweenFlights = 0.1f;
constexpr float kBetweenRefusals = 0.3f;
constexpr float kBubbleTime = 1;
constexpr float kAfterARefusal = 0.333f;
constexpr float kBeforeThePopup = 1;
// Outlasts kBeforeThePopup by 0.2 s, which is what WinMenuWin2 waits after its cue, as
// kBoxStillStays, before it shows its own picture. Change the three together, or the box and that
// picture overlap or leave a gap.
constexpr float kBoxStaysAfterTheMeal = 1.2f;

constexpr int kFontSize = 3;
constexpr float kBubbleMargin = 5;
constexpr float kTextAwayFromTail = 10;

bool IsSecondEdition() {
    return gui::PrefMgr::m_Game == gui::PrefMgr::Game::Orvel;
}

const levels::LevelPrototype& Level() {
    return *RunningLevel::instance->levelPrototype;
}

// Pairs cards and verdicts by index and stops at the shorter list: with three cards and two
// verdicts, the third card is in neither the good nor the bad list. Without a player's solution
// the list is empty.
CardList TermsJudged(const LevelResult& result, bool good) {
    CardList terms;
    const int count = result.m_PlayerSolution ? result.m_PlayerSolution->Count() : 0;
    for (int term = 0; term < std::min(count, static_cast<int>(result.m_LIsGood.size())); ++term) {
        if (result.m_LIsGood[term] == good) terms.push_back(result.m_PlayerSolution->Get(term));
    }
    return terms;
}

enum class Tail { Down, Up };

ActionPtr SpeechBubble(const Texture* bubble, Vector2 corner, Tail tail, std::string key, Color ink) {
    // Without its picture the whole bubble is dropped, words included.
    if (!bubble) return nullptr;
    const Rect place = Rect::At(corner, bubble->Size());
    const bool isUpright = tail == Tail::Down;
    // For a tail that points up, the picture is turned over by a negative height counted from the
    // bottom edge: y 100 and height 80 become y 180 and height -80, which covers the same area.
    const Rect picture = isUpright ? place : Rect{place.x, place.YMax(), place.width, -place.height};
    // The words shift by 10 away from the tail, to sit in the body of the bubble: up when the tail
    // is below, down when it is above.
    const Rect text = place.Grown(-kBubbleMargin).Moved({0, isUpright ? -kTextAwayFromTail : kTextAwayFromTail});
    return Parallel({
        Make<ActionShowTexture>(picture, bubble, kBubbleTime),
        Make<ActionShowText>(text, FontManager::Type::Title, kFontSize, std::move(key), kBubbleTime, ink,
                             Reveal::AtOnce),
    });
}

// The second edition's refusal: a word that floats up from the card and fades.
ActionPtr RisingRemark(const Card& card) {
    const std::string text = gui::TextManager::Instance().Get("Play.MissedCard");
    const Vector2 size = GUIUtility::AdaptScreenToIpad(FontManager::GetFontTitle(kFontSize).label.CalcSize(text));
    const Vector2 start = card.m_WL2.Center() - size;
    const auto remark =
        Make<ActionShowText>(start, start - Vector2{0, 100}, FontManager::Type::Title, kFontSize, text, kBubbleTime);
    // The words were already looked up above, to be measured, so they must not be taken for a key
    // again.
    remark->m_UseTextMgr = false;
    remark->m_LPosTarget.back().m_Alpha = 0;
    // This second belongs to the refusal, so the sound and the removal of the card that follow it
    // in CreateMeal come later too.
    return Serie({Wait(1), remark});
}

}  // namespace

ActionAnimWinSousLevel3::ActionAnimWinSousLevel3()
    : m_TexHalo(Texture::Load("Images/MenuWin2/FondWin")),
      m_TexCardOpen(Texture::Load(IsSecondEdition() ? "Images/Cartes/happySquirrel" : "Images/MenuWin2/ClefOuvert")),
      m_TexYum(Texture::Load("Images/MenuWin2/Yum")),
      m_TexYuck(Texture::Load("Images/MenuWin2/Yeurk")) {}

void ActionAnimWinSousLevel3::StartAction() {
    m_LevRes = LevelResult::instance;
    m_ActionGoto = CreateAnimGoToCenter(m_Card);
    m_State = State::Goto;
    CardLineList::m_ShowEqual = false;
}

bool ActionAnimWinSousLevel3::OnGUI() {
    switch (m_State) {
    case State::Goto:
        if (!m_ActionGoto->DoAction()) m_State = State::FirstWait;
        break;
    case State::FirstWait:
        // By now the board has drawn the box where it landed, and all that follows is placed by that.
        m_ActionAttractFood = CreateActionAttractAndEatFood();
        m_ActionAttractFood->StartAction();
        m_State = State::Eat;
        break;
    case State::Eat:
        m_ActionAttractFood->OnGUI();
        if (!m_ActionAttractFood->DoAction()) m_State = State::End;
        break;
    case State::End: break;
    }
    return true;
}

// End is the state in which OnGUI uses neither action, so it has to be set when they are dropped;
// a later pass would otherwise call through a null pointer. Flags that were raised stay raised.
void ActionAnimWinSousLevel3::EndAction() {
    m_State = State::End;
    m_ActionGoto = m_ActionAttractFood = nullptr;
}

// Chooses between two ways of showing the open box: a picture drawn in place of the hidden card,
// or, for other cards and when the picture is missing, the card itself.
bool ActionAnimWinSousLevel3::IsPictureBox() const {
    return m_Card->m_CardType == equation::CardType::Pokemon && m_TexCardOpen;
}

// True when no term of the player was judged wrong, hence also when there are no verdicts. Terms
// that the player missed don't count here.
bool ActionAnimWinSousLevel3::IsLevelResNbCardsOk() const {
    return std::ranges::count(m_LevRes->m_LIsGood, false) == 0;
}

ActionPtr ActionAnimWinSousLevel3::CreateActionAttractAndEatFood() {
    // The card goes only once its open picture has been drawn over it, so that no frame is without a box.
    const ActionPtr opening =
        IsPictureBox() ? Parallel({Make<ActionCardShow>(m_Card, Visibility::Hidden), CreateOpenBox(kBeforeTheMeal)})
                       : Wait(kBeforeTheMeal);
    // The halo is allowed 0.25 s after this starts, and the meal begins 0.5 s later. All four
    // steps are built now, though they play one after the other.
    return Serie({
        Wait(kBeforeOpening),
        CallOnStep([this] { m_CanDisplayOpenBoxHalo = true; }),
        opening,
        CreateMeal(),
    });
}

// One delay runs through both loops. With two right cards and a wrong one, the flights start at
// 0.1 s and 0.2 s and the refusal at 0.5 s. The finale waits for the chewing but not for the
// refusals, so the popup may be cued while cards are still being refused.
ActionPtr ActionAnimWinSousLevel3::CreateMeal() {
    const auto meal = Parallel();
    // A level that displays only its left side has nothing to attract, but its wrong terms are
    // still refused.
    const CardList food = Level().m_DisplayLeftSideOnly ? CardList{} : TermsJudged(*m_LevRes, true);
    float delay = 0;
    for (Card* card : food) {
        delay += kBetweenFlights;
        meal->AddAction(Serie({Wait(delay), CreateAnimGoToCenterCurb(card)}));
    }

    const ActionPtr chew = IsPictureBox() ? CreateActionBlurp(m_Card, m_TexCardOpen) : CreateActionBlurp(m_Card);
    // With no food there is no chewing, and the finale starts at once.
    meal->AddAction(Serie({food.empty() ? nullptr : chew, CreateFinale()}));

    // Each card is destroyed last, so that it stays in place while its bubble or remark is shown.
    for (Card* card : TermsJudged(*m_LevRes, false)) {
        delay += kBetweenRefusals;
        meal->AddAction(Serie({
            Wait(delay),
            CreateRefusal(card),
            Sound("Sons/SndEff_A_WrongSolution-3000"),
            Wait(kAfterARefusal),
            Make<ActionCardDestroy>(card),
        }));
    }
    return meal;
}

ActionPtr ActionAnimWinSousLevel3::CreateRefusal(Card* card) const {
    if (IsSecondEdition()) return RisingRemark(*card);
    const Vector2 size = SizeOf(m_TexYuck);
    const Rect& place = card->m_WG2;
    // The bubble goes above the card if it fits there, else below with its tail up. For a bubble
    // 120 high, a card at y 150 gets it at y 30, while a card from y 100 to 180 gets it at y 180.
    const bool hasRoomAbove = place.y >= size.y;
    const Vector2 corner{place.Center().x - size.x / 2, hasRoomAbove ? place.y - size.y : place.YMax()};
    return SpeechBubble(m_TexYuck, corner, hasRoomAbove ? Tail::Down : Tail::Up, "Play.Yuck", kDisgustColor);
}

ActionPtr ActionAnimWinSousLevel3::CreateFinale() {
    const ActionPtr lingeringBox = IsPictureBox() ? CreateOpenBox(kBoxStaysAfterTheMeal)
                                                  : Serie({
                                                        Make<ActionCardShow>(m_Card, Visibility::Shown),
                                                        Wait(kBoxStaysAfterTheMeal),
                                                        Make<ActionCardShow>(m_Card, Visibility::Hidden),
                                                    });
    // The three branches start together: the box stays 1.2 s, while the flags for the popup go up
    // after 1 s. Rays are included only if m_DoSkelkTransform was already set when the tree was
    // built.
    return Parallel({
        lingeringBox,
        IsLevelResNbCardsOk() && Level().m_ShowStarYum ? CreateYum() : nullptr,
        Serie({
            Wait(kBeforeThePopup),
            CallOnStep([this] { m_CanShowMenuWin = m_CanShowSkelk = true; }),
            Sound("Sons/SndEff_A_Victory-SHORT"),
            m_DoSkelkTransform ? CreateRays() : nullptr,
        }),
    });
}

ActionPtr ActionAnimWinSousLevel3::CreateOpenBox(float seconds) const {
    const auto box = Make<ActionShowTexture>(OpenBoxCentre(m_Card), Vector2{1, 1}, m_TexCardOpen, seconds);
    box->m_DoPosCenteredZoom = true;
    return box;
}

ActionPtr ActionAnimWinSousLevel3::CreateYum() const {
    const Vector2 corner = m_Card->GetGlobalPos() - Vector2{25, 150 * GUIUtility::GetScreenRefRatio()};
    return SpeechBubble(m_TexYum, corner, Tail::Down, "Play.Yum", kPraiseColor);
}

ActionPtr ActionAnimWinSousLevel3::CreateRays() const {
    const Vector2 centre = m_Card->m_WG2.Center();
    const Vector2 zoom = Vector2{2, 2} * GUIUtility::GetScreenRefRatio();
    const auto keyFrame = [&](float time, float alpha) { return PosTarget{centre, zoom, time, alpha}; };
    const auto rays = Make<ActionShowTexture>(centre, zoom, m_TexHalo, 4.0f, Color::White());
    rays->m_DoPosCenteredZoom = true;
    // Only the alpha changes: up to half in 0.25 s, steady until 3 s, gone at 4 s. The last time
    // equals the 4 s that the picture is shown, so it doesn't vanish abruptly.
    rays->m_LPosTarget = {keyFrame(0, 0), keyFrame(0.25f, 0.5f), keyFrame(3, 0.5f), keyFrame(4, 0)};
    return rays;
}

}  // namespace play
