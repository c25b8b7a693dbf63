/*
 * Holds the catalogue of card kinds with an index by name, and the ready-made cards and palettes
 * built from it. A lookup strips the minus, adds the style's suffix and searches the index; the
 * catalogue first checks whether the edition has changed. Cards keep pointers to their kinds and
 * others keep pointers to palette cards, so both are renewed in place and never moved. Initialize
 * guards itself, because making its cards leads back into the lookup.
 */
#include "equation/catalogue/CardPrototypeBank.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/core/Errors.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/SpecialCards.h"
#include "equation/catalogue/CardKinds.h"
#include "gui/app/PrefMgr.h"

namespace equation {
namespace {

constexpr std::array<std::string_view, 6> kPaletteLetters{"a", "b", "c", "d", "e", "x"};
constexpr int kPaletteNumberCount = 10;

// The kinds, and both names of each. Where two kinds share a name, the first has it.
class Catalogue {
public:
    Catalogue() : m_Kinds(ListCardKinds()) { IndexNames(); }

    // Each edition has a box of its own. The kinds stay where they are, since cards point at them.
    void FollowEdition() {
        // The exchange notes the current edition and yields the former one, so the kinds are
        // listed again only after a change.
        if (std::exchange(m_Edition, gui::PrefMgr::m_Game) == gui::PrefMgr::m_Game) return;
        // Assigns over the existing elements, which keeps their addresses. The new list must have
        // the same kinds in the same order and must not be longer, or pointers would mean another
        // kind or the write would run past the end.
        std::ranges::move(ListCardKinds(), m_Kinds.begin());
        IndexNames();
    }

    const std::vector<CardPrototype>& Kinds() const { return m_Kinds; }

    const CardPrototype* Find(std::string_view name) const {
        const auto found = m_ByName.find(name);
        return found == m_ByName.end() ? nullptr : found->second;
    }

private:
    // The keys are views into the kinds' own strings, so the index has to be rebuilt whenever
    // those strings are replaced.
    void IndexNames() {
        m_ByName.clear();
        for (const CardPrototype& kind : m_Kinds) {
            m_ByName.try_emplace(kind.m_CardName, &kind);
            m_ByName.try_emplace(kind.m_SimplifiedName, &kind);
        }
    }

    gui::PrefMgr::Game m_Edition = gui::PrefMgr::m_Game;
    std::vector<CardPrototype> m_Kinds;
    std::unordered_map<std::string_view, const CardPrototype*> m_ByName;
};

// Everyone gets at the kinds through here, so an edition change takes effect at the next lookup.
const Catalogue& TheCatalogue() {
    static Catalogue catalogue;
    catalogue.FollowEdition();
    return catalogue;
}

// The places of one style's palette cards. They are used again for every level, so that no memory is lost
// and a pointer to a palette card never dangles.
struct Palette {
    std::array<CardElementString*, kPaletteLetters.size()> letters{};
    std::array<CardElementNumber*, kPaletteNumberCount> numbers{};
};

// The first call takes memory from the catalogue's arena. Later calls destroy the old card and
// build the new one at the same address, so a pointer kept from before now shows the new value and
// style.
template <class T, class Value>
T* MakeAfresh(T*& place, Value value, CardType style) {
    if (!place) return place = CardArena::OfCatalogue().Make<T>(value, style);
    std::destroy_at(place);
    return std::construct_at(place, value, style);
}

std::string_view WithoutMinus(std::string_view name) {
    return name.substr(name.starts_with('-') ? 1 : 0);
}

// A minus sign makes this false, so callers strip it first. "12" passes, "7" does not.
bool HasSeveralDigits(std::string_view name) {
    return name.size() > 1 && std::ranges::all_of(name, [](char letter) { return letter >= '0' && letter <= '9'; });
}

}  // namespace

void CardPrototypeBank::Initialize() {
    // Set first: each of the cards below asks for its kind, which comes back here.
    static bool initialized = false;
    if (initialized) return;
    initialized = true;

    // The cards made below go into the catalogue's arena and so do not belong to a level.
    const CardArena::Scope scope{CardArena::OfCatalogue()};
    m_CardKey = MakeCard<CardElementString>("x", CardType::Pokemon);
    m_CardZero = MakeCard<CardElementNumber>(0, CardType::Pokemon);
    m_CardOne = MakeCard<CardElementNumber>(1, CardType::Pokemon);
    m_CardMinusOne = MakeCard<CardElementNumber>(-1, CardType::Pokemon);
    m_CardBubble = MakeCard<CardElementBubble>();
    m_CardHole = MakeCard<CardHole>();
    m_CardCreateCard = MakeCard<CardCreateCard>();
    m_CardGauffre = MakeCard<CardElementString>("Gauffre", CardType::Pokemon);
    // Comes after the bubble is made, since the letter palette ends with it.
    CreateLCardNumLetter(CardType::Transparent);
}

const std::vector<CardPrototype>& CardPrototypeBank::Prototypes() {
    Initialize();
    return TheCatalogue().Kinds();
}

const CardPrototype* CardPrototypeBank::TryFindCardPto(std::string_view nameSimple, CardType style) {
    Initialize();
    std::string name{WithoutMinus(nameSimple)};
    // No picture stands for a number of several digits, so in Pokemon style it falls back to the
    // printed kind: "-12" is looked up as "12L", while "7" stays "7". In Transparent style "a"
    // becomes "aT".
    name += SuffixOf(style == CardType::Pokemon && HasSeveralDigits(name) ? CardType::Letter : style);
    return TheCatalogue().Find(name);
}

const CardPrototype* CardPrototypeBank::FindCardPto(std::string_view nameSimple, CardType style) {
    if (const CardPrototype* kind = TryFindCardPto(nameSimple, style)) return kind;
    throw engine::InvalidOperationError(
        fmt::format("Couldn't find CardPto with name {} _CardType={} CardCount={} m_StartDone=True m_CardMinusOne={}",
                    nameSimple, NameOf(style), Prototypes().size(), m_CardMinusOne ? m_CardMinusOne->ToString() : ""));
}

const engine::Texture* CardPrototypeBank::FindTexture(std::string_view name) {
    // No suffix is added here, so the name must already carry its style. The minus only selects
    // the turned face.
    const CardPrototype* kind = TheCatalogue().Find(WithoutMinus(name));
    return kind ? kind->GetTexture(!name.starts_with('-')) : nullptr;
}

void CardPrototypeBank::FlushAllTexture() {
    for (const CardPrototype& kind : Prototypes()) {
        // The comparison is exact: a name with a suffix, such as "xT", is flushed like the others.
        if (kind.m_SimplifiedName != "x") kind.FlushTexture();
    }
}

void CardPrototypeBank::CreateLCardNumLetter(CardType style) {
    Initialize();
    // Each style has its own places, so filling one style leaves the cards of another intact.
    // Filling the same style again replaces its cards.
    static std::map<CardType, Palette> palettes;
    Palette& palette = palettes[style];

    letterCards.clear();
    for (std::size_t i = 0; i < kPaletteLetters.size(); ++i) {
        letterCards.push_back(MakeAfresh(palette.letters[i], kPaletteLetters[i], style));
    }
    // The one bubble is shared by the palettes of all styles and is not made afresh.
    letterCards.push_back(m_CardBubble);

    numberCards.clear();
    for (int number = 0; number < kPaletteNumberCount; ++number) {
        numberCards.push_back(MakeAfresh(palette.numbers[number], number, style));
    }
}

}  // namespace equation
