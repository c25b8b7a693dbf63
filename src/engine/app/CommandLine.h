#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

enum class OptionFor { Players, Developers };

// An option of the program. It is declared beside the code that reads it, and so finds its way into the usage text.
//     const Option level{"--level", "ID", "starts this level"};
class Option {
public:
    // Without a name for its value, it is a switch.
    Option(std::string_view name, std::string_view valueName, std::string_view help,
           OptionFor audience = OptionFor::Developers);
    Option(const Option&) = delete;
    ~Option();

    bool IsSet() const { return Value().has_value(); }
    std::optional<std::string> Value() const;
    // Raises an ArgumentError for anything but a whole number above 0.
    std::optional<int> Count() const;

private:
    friend class CommandLine;

    std::string_view m_Name;
    std::string_view m_ValueName;
    std::string_view m_Help;
    OptionFor m_Audience;
};

// The words that the program was started with.
class CommandLine {
public:
    static std::string Usage();

    // As they were last read, with spaces between them.
    static const std::string& Text();

    // Raises an ArgumentError for an unknown option or a missing value.
    static void Read(std::span<const std::string> words);
};

}  // namespace engine
