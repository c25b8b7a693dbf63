#include "engine/app/CommandLine.h"

#include <fmt/core.h>

#include <map>

#include "engine/core/Errors.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"

namespace engine {
namespace {

std::map<std::string_view, const Option*>& Options() {
    static std::map<std::string_view, const Option*> options;
    return options;
}

std::map<std::string_view, std::string> values;
std::string text;

const StaticReset reset{[] {
    values.clear();
    text.clear();
}};

}  // namespace

Option::Option(std::string_view name, std::string_view valueName, std::string_view help, OptionFor audience)
    : m_Name(name), m_ValueName(valueName), m_Help(help), m_Audience(audience) {
    Options()[name] = this;
}

Option::~Option() {
    Options().erase(m_Name);
}

std::optional<std::string> Option::Value() const {
    const auto found = values.find(m_Name);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

std::optional<int> Option::Count() const {
    if (!IsSet()) {
        return std::nullopt;
    }
    const int count = ParseInt(*Value()).value_or(0);
    return count > 0 ? count : throw ArgumentError(fmt::format("{} needs a number above 0", m_Name));
}

std::string CommandLine::Usage() {
    constexpr std::size_t kHelpColumn = 26;
    const std::string nextLine = "\n" + std::string(kHelpColumn, ' ');
    std::string usage = "Usage: duzavur [OPTION]...\n";
    for (const OptionFor audience : {OptionFor::Players, OptionFor::Developers}) {
        if (audience == OptionFor::Developers) usage += "\nFor developers:\n";
        for (const auto& [name, option] : Options()) {
            if (option->m_Audience != audience) continue;
            const std::string call = fmt::format("  {} {} ", name, option->m_ValueName);
            usage += call.size() <= kHelpColumn ? fmt::format("{:{}}", call, kHelpColumn) : call + nextLine;
            usage += ReplaceAll(option->m_Help, "\n", nextLine) + "\n";
        }
    }
    return usage;
}

const std::string& CommandLine::Text() {
    return text;
}

void CommandLine::Read(std::span<const std::string> words) {
    text = Join(words, " ");
    for (auto word = words.begin(); word != words.end(); ++word) {
        const auto found = Options().find(*word);
        if (found == Options().end()) {
            throw ArgumentError("Unknown option " + *word);
        }
        const Option& option = *found->second;
        if (option.m_ValueName.empty()) {
            values[option.m_Name] = "";
        } else if (++word != words.end()) {
            values[option.m_Name] = *word;
        } else {
            throw ArgumentError(fmt::format("{} needs {}", option.m_Name, option.m_ValueName));
        }
    }
}

}  // namespace engine
