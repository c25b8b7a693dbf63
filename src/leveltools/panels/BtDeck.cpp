/*
 * Lets a designer pick the deck mode and, for a chosen deck, the single cards. The mode goes
 * straight into the level prototype, whereas presses on cards only change two lists of names, one
 * for cards face up and one for turned cards. Those lists reach the prototype and the board when
 * the choice is closed, by its own button or with the whole panel. Changes to the deck on the
 * board are queued as actions.
 */
#include "leveltools/panels/BtDeck.h"

#include <algorithm>

#include "actions/ActionManager.h"
#include "board/CardGroupDeck.h"
#include "board/animations/DeckActions.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/text/CardDecoder.h"
#include "gui/text/FontManager.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "play/LevelController.h"

namespace leveltools {

using namespace engine;
using namespace equation;
using board::CardGroupDeck;
using gui::FontManager;

namespace {

// Positions and sizes are in the units of the reference screen, and OnScreen converts them when
// drawing.
constexpr Vector2 kButtonCentre{111, 708};
constexpr Rect kPanel{56, 633, 300, 65};
constexpr Rect kFirstMode{60, 635, 95, 43};
// The three mode buttons start at x = 60, 157 and 254, each 95 wide with a gap of 2.
constexpr float kModeStep = 97;

constexpr Rect kCardPanel{56, 63, 874, 570};
// Lies 20 inside the card panel on each edge: 874 - 40 = 834 and 570 - 40 = 530.
constexpr Rect kCardView{76, 83, 834, 530};
// Larger than the view both ways, so it scrolls in both. The height is that of six palettes of 200
// each.
constexpr Vector2 kCardContent{1100, 1200};
constexpr float kLeftMargin = 10;
// Distance from the face-up row down to the turned one. In a palette with top 200 and gap 10 they
// lie at 210 and 290.
constexpr float kTurnedRow = 80;

using KindList = std::vector<const CardPrototype*>;

KindList Numbers(CardType style) {
    KindList kinds;
    for (char digit = '0'; digit <= '9'; ++digit) {
        // A single char has no terminator, so the name is given as pointer and length.
        kinds.push_back(CardPrototypeBank::FindCardPto({&digit, 1}, style));
    }
    return kinds;
}

KindList Letters(CardType style) {
    KindList kinds;
    // The bubble exists in this list only for the transparent style, and comes before the letters.
    if (style == CardType::Transparent) kinds.push_back(CardPrototypeBank::m_CardBubble->prototype);
    for (const char letter : std::string_view("abcdefghijx")) {
        kinds.push_back(CardPrototypeBank::FindCardPto({&letter, 1}, style));
    }
    return kinds;
}

// Created cards are the equation's own, and no level lists them.
std::vector<std::string> NamesInDeck(const CardGroupDeck& deck) {
    std::vector<std::string> names;
    for (const Card* card : deck.GetLCardInGroup()) {
        if (Is<CardElementString>(card) && !Is<CardElementComplex>(card)) names.push_back(card->PrintAsJSON());
    }
    return names;
}

// These look the same from both sides.
bool HasOneFace(const CardPrototype& kind) {
    // The bubble is named apart, so it counts as one-faced whatever its two textures are.
    return kind.m_TexName == kind.m_TexInvName || kind.m_CardName == "Bubble";
}

}  // namespace

BtDeck::BtDeck(play::LevelController& level)
    : PanelButton("BtDeck", "btnCartes", kButtonCentre, "fondCartes1", kPanel), m_Level(level) {
    using enum CardType;
    // Each entry holds the kinds, the top and the gap. The gap separates neighbours and also
    // pushes the first row down from the top.
    m_Palettes = {
        {Numbers(Pokemon), 0, 10},  {Numbers(Letter), 200, 10}, {Numbers(Transparent), 400, 10},
        {Letters(Pokemon), 600, 0}, {Letters(Letter), 800, 10}, {Letters(Transparent), 1000, 10},
    };
    InitSelected();
}

// The choice starts from the deck on the board, not from the level's list. The leading "-" decides
// which of the two lists a name joins.
void BtDeck::InitSelected() {
    for (const std::string& name : NamesInDeck(*m_Level.m_CardGroupDeck)) {
        (name.starts_with('-') ? m_SelectedCardsNegativ : m_SelectedCardsPositiv).push_back(name);
    }
}

// While the card panel is open, a press on it counts as one inside, though it lies outside the
// rectangle given to the base class.
bool BtDeck::IsPressedInPanel() const {
    return PanelButton::IsPressedInPanel() || (m_Open2 && IsPressed(kCardPanel));
}

void BtDeck::OnClosed() {
    // An open choice is closed and dealt, and dealing writes the level's list itself, so the code
    // below must not run as well.
    if (std::exchange(m_Open2, false)) return DealSelectedCards();
    // Cards that are on their way in or out have been written down already.
    const CardGroupDeck& deck = *m_Level.m_CardGroupDeck;
    // A single capsule in the deck is enough to leave the level's list as it was.
    if (deck.CountCard(CardClass::Capsule) == 0) m_Level.levelPrototype->m_LDeckCardStr = NamesInDeck(deck);
}

// --- The modes

void BtDeck::DrawPanel() {
    const GUIScope scope;
    GUI::SetSkin(&FontManager::SkinCBOGreen());
    if (DrawMode(0, "Toute", DeckMode::All)) {
        TakeMode(DeckMode::All);
        // The card panel closes without dealing. The names chosen so far stay in their lists and
        // show again when it is next opened.
        m_Open2 = false;
    }
    if (DrawMode(1, "Board", DeckMode::Board)) {
        TakeMode(DeckMode::Board);
        m_Open2 = false;
    }
    if (DrawMode(2, "Choix", DeckMode::Selected)) {
        TakeMode(DeckMode::Selected);
        // The first press opens the cards, and the next one closes and deals them.
        m_Open2 = !m_Open2;
        if (!m_Open2) DealSelectedCards();
    }
    if (m_Open2) DrawCards();
}

bool BtDeck::DrawMode(int place, std::string_view label, DeckMode mode) const {
    const bool isCurrent = m_Level.levelPrototype->m_DeckMode == mode;
    const Rect rect = kFirstMode.Moved({kModeStep * static_cast<float>(place), 0});
    return GUI::Button(OnScreen(rect), label,
                       (isCurrent ? FontManager::SkinCBOBlue() : FontManager::SkinCBOGreen()).button);
}

// Pressing the current mode again does nothing. The full-deck value is set only on entering or
// leaving All, so a change from Board to Selected does not touch it.
void BtDeck::TakeMode(DeckMode mode) {
    const DeckMode old = std::exchange(m_Level.levelPrototype->m_DeckMode, mode);
    if (old == mode) return;
    if (mode == DeckMode::All || old == DeckMode::All) CardGroupDeck::setFullDeckValue(mode == DeckMode::All);
    if (mode == DeckMode::Board) m_Level.Actions().Add(actions::Make<board::ActionComputeDeckFromEq>());
}

// --- The choice

void BtDeck::DealSelectedCards() {
    // A reference, so the level's own list is overwritten here, turned cards first. The cards for
    // the board are then decoded from that same list and keep its order.
    std::vector<std::string>& names = m_Level.levelPrototype->m_LDeckCardStr;
    names = m_SelectedCardsNegativ;
    names.insert(names.end(), m_SelectedCardsPositiv.begin(), m_SelectedCardsPositiv.end());

    CardList cards;
    for (const std::string& name : names) cards.push_back(CardDecoder::Decode(name).card);
    m_Level.Actions().Add(actions::Make<board::ActionChangeDeck>(std::move(cards)));
}

void BtDeck::DrawCards() {
    GUI::DrawTexture(OnScreen(kCardPanel), Texture::Load("Images/Editor/fondCartes2"));
    // The position returned must be kept and passed in again, or the view would not stay scrolled.
    m_ScrollValue = GUI::BeginScrollView(OnScreen(kCardView), m_ScrollValue, OnScreen(Rect::At({}, kCardContent)));
    for (const Palette& palette : m_Palettes) ShowAllCards(palette);
    GUI::EndScrollView();
}

void BtDeck::ShowAllCards(const Palette& palette) {
    Vector2 corner{kLeftMargin, palette.top + palette.gap};
    for (const CardPrototype* kind : palette.kinds) {
        const Vector2 size = SizeOf(kind->GetTexture(true));
        if (HasOneFace(*kind)) {
            // A card with one face sits halfway between the two rows, 40 below the upper one.
            DrawCard(*kind, true, corner + Vector2{0, kTurnedRow / 2});
        } else {
            DrawCard(*kind, true, corner);
            DrawCard(*kind, false, corner + Vector2{0, kTurnedRow});
        }
        // Both rows advance by the width of the face-up texture, which keeps a turned card below
        // its front.
        corner.x += size.x + palette.gap;
    }
}

// A press toggles the card. Choosing it drops its reverse, so with "a" chosen, a press on the
// turned card removes "a" and adds "-a".
void BtDeck::DrawCard(const CardPrototype& kind, bool isRecto, Vector2 corner) {
    const std::string name = (isRecto ? "" : "-") + kind.m_CardName;
    const std::string opposite = (isRecto ? "-" : "") + kind.m_CardName;
    std::vector<std::string>& own = isRecto ? m_SelectedCardsPositiv : m_SelectedCardsNegativ;
    std::vector<std::string>& other = isRecto ? m_SelectedCardsNegativ : m_SelectedCardsPositiv;

    const Texture* face = kind.GetTexture(isRecto);
    const Rect rect = OnScreen(Rect::At(corner, SizeOf(face)));
    // The erase runs only on a press, because && stops before it otherwise. It removes each copy
    // of the name, and a count of 0 means that the card was not chosen yet.
    if (GUI::Button(rect, face, GUIStyle{}) && std::erase(own, name) == 0) {
        std::erase(other, opposite);
        own.push_back(name);
    }
    // Drawn after the button so that it covers the face, and after the toggle so that it shows the
    // new state in the same pass.
    if (std::ranges::count(own, name) > 0) GUI::DrawTexture(rect, Texture::Load("Images/Editor/filtreSelec"));
}

}  // namespace leveltools
