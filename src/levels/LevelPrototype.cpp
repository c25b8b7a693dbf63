/*
 * Builds a level from the "config" object of a chapter file and writes it back in the same form.
 * Reading takes the flags first, then, if asked, the terms, deck and rules, and joins the terms'
 * cards into the equation and the solution. Those cards are made while a scope on the level's own
 * arena is open, so code that makes cards for a level must open one too. Copying goes through the
 * JSON, which gives the copy cards of its own.
 */
#include "levels/LevelPrototype.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Logger.h"
#include "engine/core/Strings.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/text/CardDecoder.h"
#include "levels/JsonLevelData.h"

namespace levels {

using namespace engine;
using namespace equation;
using DeckMode = LevelPrototype::DeckMode;
using HistoryMode = LevelPrototype::HistoryMode;

namespace {

const Logger logger{"LevelPrototype"};

// The names in the files, in the order of the enumerations.
constexpr std::array kDeckModeNames{"All", "Board", "Selected"};
constexpr std::array kHistoryModeNames{
    "No", "NextLineAutomatic", "NextLineHighlighted", "NextLineCorrection", "NextLineNoCorrection", "NoHelp"};

constexpr double kMillisecondsPerSecond = 1000;

// The place in the list becomes the enumeration's value, so "NoHelp", at place 5, gives
// HistoryMode::NoHelp. A missing name is looked up as "", which is in neither list, so missing and
// unknown names both give none and the caller picks the default.
template <class Enum, class Names>
std::optional<Enum> FromName(const Names& names, const std::optional<std::string>& name) {
    const auto found = std::find(names.begin(), names.end(), name.value_or(""));
    return found == names.end() ? std::nullopt : std::optional{static_cast<Enum>(found - names.begin())};
}

template <class Enum, class Names>
const char* ToName(const Names& names, Enum value) {
    return names.at(static_cast<std::size_t>(value));
}

void ReadFlags(LevelPrototype& level, const JsonLevelData& data) {
    level.m_IntroTuto = data.OptionalStringField("introTuto");
    level.m_Timer = data.DecodeTimer();
    level.m_DisplayRemainingMoves = data.RequiredBooleanField("displayRemainingMoves");
    level.m_FormatInLine = data.RequiredBooleanField("formatInLine");
    // Three effects take their default from m_FormatInLine, so that must be read before them. A
    // level in line gets the particles and the radar but no box, unless its file says otherwise.
    level.m_FxDrawXParticles = data.OptionalBooleanField("drawXParticles", level.m_FormatInLine);
    level.m_FxDrawBox = data.OptionalBooleanField("drawFxBox", !level.m_FormatInLine);
    level.m_FxRadar = data.OptionalBooleanField("radar", level.m_FormatInLine);
    level.m_FxShowChains = data.OptionalBooleanField("showChains", false);
    level.m_FxCrack = data.OptionalBooleanField("crack", false);
    level.m_SoundCrack = data.OptionalBooleanField("soundCrack", false);
    level.m_ShowStarYum = data.OptionalBooleanField("ShowStarYum", true);
    level.m_ShowStarNbCoup = data.OptionalBooleanField("ShowStarNbCoup", true);
    level.m_Guidance = data.OptionalBooleanField("guidance", true);
    level.m_HistoryMode =
        FromName<HistoryMode>(kHistoryModeNames, data.OptionalStringField("historyMode")).value_or(HistoryMode::No);
    level.m_BestCountPossible = data.RequiredCountField("bestCount");
    level.m_BackgroundImage = data.RequiredStringField("backgroundImage");
    level.m_DeckMode =
        FromName<DeckMode>(kDeckModeNames, data.OptionalStringField("deckMode")).value_or(DeckMode::Selected);
    level.m_CardHoleMode = data.OptionalBooleanField("cardHole", false);
    level.m_OneCardInDeck = data.OptionalBooleanField("OneCardInDeck", false);
    level.m_DisplayLeftSideOnly = data.OptionalBooleanField("LeftSideOnly", false);
    level.m_DisplayHorizontaly = data.OptionalBooleanField("DisplayHorizontaly", true);
    level.m_NewPowerKey = data.OptionalStringField("newpower").value_or("");
    level.m_NbrStarsRequired = data.OptionalIntField("NbrStarsRequired", 0);
    // The file holds milliseconds, and dividing by a double keeps the fraction: 1500 becomes 1.5
    // seconds.
    level.m_DelayBeforeCardApparition =
        static_cast<float>(data.OptionalIntField("DelayBeforeCardApparition", 0) / kMillisecondsPerSecond);
}

// Only the catalogue's name is put in lower case, so the file must spell its own that way, as
// DataToJson does.
CardType ReadCardType(const JsonLevelData& data) {
    const std::string name = data.RequiredStringField("preferedCardType");
    for (const CardStyle& style : CardStyles()) {
        if (name == ToLower(style.name)) return style.type;
    }
    throw FormatError("Unknown preferedCardType: " + name);
}

void ReadCards(LevelPrototype& level, const JsonLevelData& data) {
    level.m_LLeftEqt = data.DecodeTerms("expressionLeft");
    level.m_LRightEqt = data.DecodeTerms("expressionRight");
    level.m_LDeckCardStr = data.DecodeDeck();
    level.m_LRule = data.DecodeRules();
    level.SetPreferedCardType(ReadCardType(data));
    level.m_LBestSolution = data.DecodeBestSolution();

    // The deck is dealt when the level starts. A card that doesn't exist should fail here, where the file is known.
    if (level.m_DeckMode == DeckMode::Selected) {
        // Only the Selected mode deals from this list, so in the other modes its texts are not
        // tried here.
        for (const std::string& text : level.m_LDeckCardStr) {
            CardDecoder::Decode(text);
        }
    }
}

// Needs an open arena scope, because it makes a card. An empty list gives a sum without terms.
CardGroupAdd* MakeSum(const std::vector<StringPos>& terms) {
    auto* sum = MakeCard<CardGroupAdd>();
    LevelPrototype::EquationFromLStringPos(*sum, terms);
    return sum;
}

Json TermsToJson(const std::vector<StringPos>& terms) {
    Json list = Json::array();
    for (const StringPos& term : terms) {
        // Positions are written as whole numbers, rounded down: 2.7 becomes 2 and -0.5 becomes -1.
        // A copy can therefore stand slightly off its model.
        list.push_back({{"elt", term.m_Txt}, {"position", {FloorToInt(term.m_Pos.x), FloorToInt(term.m_Pos.y)}}});
    }
    return list;
}

Json TextsToJson(const std::vector<StringPos>& terms) {
    Json list = Json::array();
    for (const StringPos& term : terms) {
        list.push_back(term.m_Txt);
    }
    return list;
}

Json RulesToJson(const std::vector<RuleInfo>& rules) {
    Json list = Json::array();
    for (const RuleInfo& rule : rules) {
        // An unused rule is written as "" even when m_Auto is set, so that mark does not survive a
        // round trip.
        list.push_back({{"name", rule.m_Txt}, {"config", !rule.m_Used ? "" : rule.m_Auto ? "auto" : "notauto"}});
    }
    return list;
}

}  // namespace

// The empty line keeps m_EqtLine from being null when only the flags are read.
LevelPrototype::LevelPrototype() {
    const CardArena::Scope scope{m_Arena};
    m_EqtLine = MakeCard<CardLine>();
}

std::shared_ptr<LevelPrototype> LevelPrototype::BuildFromJson(const Json& levelData, std::string_view fileName,
                                                              std::string_view levelId, Decode decode) {
    auto level = std::make_shared<LevelPrototype>();
    level->m_LevelId = levelId;
    // The name must be set before the data is read, because the errors raised there quote it.
    level->m_FullName = fmt::format("{}/{}", fileName, levelId);
    level->SetDataFromJson(levelData, decode);
    // The text is built before Debug is called, so the check spares that work when nothing would
    // be written.
    if (logger.Writes(Logger::Level::Debug)) {
        logger.Debug("Instantiated Level: {0}, {1}", level->m_FullName, level->ToPrettyJson());
    }
    return level;
}

std::shared_ptr<LevelPrototype> LevelPrototype::CreateEmptyLvlPto() {
    auto level = std::make_shared<LevelPrototype>();
    // An empty text, unlike none, makes DataToJson leave the key out.
    level->m_IntroTuto = "";
    level->m_DeckMode = DeckMode::Board;
    level->m_DisplayRemainingMoves = level->m_Guidance = true;
    level->m_FxDrawXParticles = level->m_FxDrawBox = level->m_FxRadar = true;

    CardPrototypeBank::Initialize();
    const CardArena::Scope scope{level->m_Arena};
    // The term lists are still empty, so this makes two empty sides, and the loop gives each its
    // own clone of the zero card.
    level->BuildEquation();
    for (CardGroupAdd* side : level->m_EqtLine->Sides()) {
        side->Add(CardPrototypeBank::m_CardZero->Clone());
    }
    return level;
}

// The copy has no name yet while it is read, so an error raised here shows an empty one. Whatever
// DataToJson rounds or leaves out is rounded or missing in the copy too.
std::shared_ptr<LevelPrototype> LevelPrototype::CopyTo() const {
    auto copy = std::make_shared<LevelPrototype>();
    copy->SetDataFromJson(DataToJson().at("config"), Decode::WithEquation);
    return copy;
}

// Fields are written as they are read, so an error leaves the level half filled; BuildFromJson
// then lets go of it. With FlagsOnly the term lists, deck and rules are left untouched.
void LevelPrototype::SetDataFromJson(const Json& levelData, Decode decode) {
    try {
        const JsonLevelData data{levelData, "config"};
        // The flags come first because ReadCards looks at m_DeckMode to decide whether to try the
        // deck.
        ReadFlags(*this, data);
        if (decode == Decode::WithEquation) {
            const CardArena::Scope scope{m_Arena};
            ReadCards(*this, data);
            BuildEquation();
        }
    } catch (const Error& error) {
        // Adds the level's name to whatever went wrong below and passes the origin on.
        throw FormatError(fmt::format("Level {}: {}", m_FullName, error.what()), error.Origin());
    }
    // Stands outside the try block because its message already names the level, which would
    // otherwise appear twice.
    EnsureValid();
}

void LevelPrototype::EnsureValid() const {
    // A hidden timer may go together with the remaining moves; only a visible one clashes.
    if (m_DisplayRemainingMoves && m_Timer.m_IsVisible) {
        throw FormatError("Invalid Level Data for Level " + m_FullName +
                          ": can't have both visible Timer and displayRemainingMoves activated");
    }
}

void LevelPrototype::SetPreferedCardType(CardType style) {
    m_PreferedCardType = style;
    CardPrototypeBank::CreateLCardNumLetter(style);
}

void LevelPrototype::EquationFromLStringPos(CardGroupAdd& side, const std::vector<StringPos>& terms) {
    for (const StringPos& term : terms) {
        term.m_Meeb->m_WL2.SetPosition(term.m_Pos);
        side.Add(term.m_Meeb, term.m_IsPositiv);
    }
    // Runs once, after the last term, so that it sees the whole sum.
    side.CheckBrackets();
}

// Replaces the empty line from the constructor, and must run with the arena scope open. Without
// solution terms m_BestSolution is null, not an empty sum, so readers must test it.
void LevelPrototype::BuildEquation() {
    m_EqtLine = MakeCard<CardLine>(MakeSum(m_LLeftEqt), MakeSum(m_LRightEqt));
    m_BestSolution = m_LBestSolution.empty() ? nullptr : MakeSum(m_LBestSolution);
}

// The counterpart of ReadFlags and ReadCards. A field that is added there must be written here
// too, or CopyTo loses it.
Json LevelPrototype::DataToJson() const {
    Json config;
    // Three cases: an empty text leaves the key out, no text writes null, and anything else is
    // written as it is.
    if (m_IntroTuto != "") {
        config["introTuto"] = m_IntroTuto ? Json(*m_IntroTuto) : Json();
    }
    config["expressionLeft"] = TermsToJson(m_LLeftEqt);
    config["expressionRight"] = TermsToJson(m_LRightEqt);
    config["deck"] = m_LDeckCardStr;
    config["rules"] = RulesToJson(m_LRule);
    config["preferedCardType"] = ToLower(NameOf(m_PreferedCardType));
    // Without a timer in use the key is left out altogether.
    if (m_Timer.m_InUse) {
        config["timer"] = {{"duration", m_Timer.m_TimeMax}, {"visible", m_Timer.m_IsVisible}};
    }
    config["displayRemainingMoves"] = m_DisplayRemainingMoves;
    config["formatInLine"] = m_FormatInLine;
    config["guidance"] = m_Guidance;
    config["historyMode"] = ToName(kHistoryModeNames, m_HistoryMode);
    config["bestCount"] = m_BestCountPossible;
    config["cardHole"] = m_CardHoleMode;
    config["OneCardInDeck"] = m_OneCardInDeck;
    config["LeftSideOnly"] = m_DisplayLeftSideOnly;
    config["DisplayHorizontaly"] = m_DisplayHorizontaly;
    config["NbrStarsRequired"] = m_NbrStarsRequired;
    config["newpower"] = m_NewPowerKey;
    config["bestSolution"] = TextsToJson(m_LBestSolution);
    config["backgroundImage"] = m_BackgroundImage;
    config["drawXParticles"] = m_FxDrawXParticles;
    config["drawFxBox"] = m_FxDrawBox;
    config["radar"] = m_FxRadar;
    config["showChains"] = m_FxShowChains;
    config["crack"] = m_FxCrack;
    config["soundCrack"] = m_SoundCrack;
    config["ShowStarYum"] = m_ShowStarYum;
    config["ShowStarNbCoup"] = m_ShowStarNbCoup;
    config["deckMode"] = ToName(kDeckModeNames, m_DeckMode);
    // Back to milliseconds. Rounding matters because a float is seldom exact: 0.7 seconds gives
    // about 699.99999, which cutting off would turn into 699.
    config["DelayBeforeCardApparition"] = RoundToInt(m_DelayBeforeCardApparition * kMillisecondsPerSecond);
    return {{"levelId", m_LevelId}, {"config", std::move(config)}};
}

std::string LevelPrototype::ToPrettyJson() const {
    const Json data = DataToJson();
    logger.Debug("MyJson: Count {0}", data.size());
    return data.dump(1, '\t');
}

}  // namespace levels
