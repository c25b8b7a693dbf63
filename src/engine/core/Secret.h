#pragma once

#include <string>
#include <utility>

namespace engine {

// A token, a code or a key. It can't be formatted, streamed or taken for a text, so it reaches no log by accident:
// every place where it leaves the program says Reveal(). Left alone it is empty.
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string text) : m_Text(std::move(text)) {}

    bool IsEmpty() const { return m_Text.empty(); }
    const std::string& Reveal() const { return m_Text; }
    bool operator==(const Secret&) const = default;

private:
    std::string m_Text;
};

}  // namespace engine
