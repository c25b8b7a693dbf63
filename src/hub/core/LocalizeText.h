#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Label.h"
#include "engine/scene/Component.h"

namespace hub {

// Which text of the hub, and what stands in the places of its "{0}", "{1}" ….
struct LocalizedString {
    std::string entry;
    std::vector<std::string> arguments{};
};

// Keeps the label of its object filled with a text of the hub that has arguments, or whose key changes. While it is
// enabled, it follows the language. A text that somebody else writes there stays until the next refresh.
class LocalizeText : public engine::Component {
public:
    // These arguments come back whenever it is enabled or gets another reference.
    explicit LocalizeText(std::string entry = {}, std::vector<std::string> formatArguments = {})
        : m_StringReference{std::move(entry)}, m_FormatArguments(std::move(formatArguments)) {}

    const LocalizedString& StringReference() const { return m_StringReference; }
    engine::Label& Text() const;

    void SetStringReference(LocalizedString reference);
    // Another text with the same arguments.
    void SetReference(std::string entry);
    void UpdateArgument(std::string argument) { UpdateArguments({std::move(argument)}); }
    void UpdateArguments(std::vector<std::string> arguments);
    void RefreshString();

protected:
    void OnEnable() override;
    void OnDisable() override { m_LocaleChanged.Cancel(); }
    // As it goes into the text.
    virtual std::string Written(const std::string& argument) const { return argument; }

private:
    void TakeFormatArguments();

    LocalizedString m_StringReference;
    std::vector<std::string> m_FormatArguments;
    engine::Subscription m_LocaleChanged;
};

// The same for a rich label. The text may have tags, its arguments have none.
class LocalizeRichText final : public LocalizeText {
public:
    using LocalizeText::LocalizeText;

private:
    std::string Written(const std::string& argument) const override;
};

}  // namespace hub
