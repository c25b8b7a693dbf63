/*
 * Builds one readable text from the chapters of the default bundle and saves it in the target
 * folder. GenerateFileEquationListe picks the resources by name, DescribeChapter parses each one
 * and rebuilds its levels, and Describe prints a level's equation, deck and best solution. The
 * text is gathered in memory and written once at the end, so an error on the way leaves no new
 * list.
 */
#include "leveltools/chapters/EquationList.h"

#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "equation/cards/CardArena.h"
#include "equation/cards/CardLine.h"
#include "equation/text/CardDecoder.h"
#include "gui/util/FileUtility.h"
#include "levels/LevelBundleManager2.h"
#include "levels/LevelPrototype.h"

namespace leveltools {

using namespace engine;
using levels::LevelBundleManager2;
using levels::LevelPrototype;

namespace {

constexpr std::string_view kChapter = "Chapter";

std::string Describe(const LevelPrototype& level, int number) {
    equation::CardArena arena;
    const equation::CardArena::Scope scope{arena};
    std::string deck;
    for (const std::string& text : level.m_LDeckCardStr) {
        deck += equation::CardDecoder::Decode(text).card->Print() + " ";
    }
    return fmt::format(
        "\n Eqt {}\t:\t{}\n Deck : {}\n Best Solution : {}\n Nbr coups : {}\n\n", number, level.m_EqtLine->Print(),
        deck, level.m_BestSolution ? level.m_BestSolution->Print() : "No best solution", level.m_BestCountPossible);
}

// Empty for a file that holds anything else.
std::string DescribeChapter(const std::string& name, const std::string& text) {
    Json chapter;
    try {
        chapter = ParseJson(text);
    } catch (const FormatError&) {
        return "";
    }
    if (!chapter.is_object() || !chapter.contains("levels")) return "";

    // The caller has checked that the name starts with "Chapter", so the cut can't begin past its
    // end. "Chapter01" gives "01".
    std::string description = fmt::format("Chapitre :{}\n", name.substr(kChapter.size(), 2));
    int number = 0;
    for (const Json& entry : chapter["levels"]) {
        // Raised before use, so the levels count from 1 here. An entry without "config" throws,
        // and unlike text that is no JSON this isn't caught.
        const auto level = LevelPrototype::BuildFromJson(entry.at("config"), name, std::to_string(++number),
                                                         levels::Decode::WithEquation);
        description += Describe(*level, number);
    }
    return description + "\n\n";
}

}  // namespace

std::filesystem::path GenerateFileEquationListe() {
    std::string list;
    for (const std::string& path : Resources::List(LevelBundleManager2::FolderOf(LevelBundleManager2::kDefaultKey))) {
        const std::string name = std::filesystem::path(path).filename().string();
        // "Chapter01old", for example, is left out.
        if (!name.starts_with(kChapter) || name.ends_with("old")) continue;
        list += DescribeChapter(name, Resources::LoadText(path).value_or(""));
    }
    std::filesystem::path file = gui::FileUtility::GetTargetPath() / "ListeEquation.txt";
    gui::FileUtility::SaveTxtInFile(list, file);
    return file;
}

}  // namespace leveltools
