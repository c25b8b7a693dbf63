#pragma once

#include <map>
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace hub {

// Gives the label of its object a size by the language of the interface, for a place where some words are long.
// It follows a change of the language when the program comes to the front again. For products with such a place; ours
// has none.
class LanguageDependantFontSize : public engine::Component {
public:
    LanguageDependantFontSize();

    engine::Label& targetText() const;

    // By the English name and the code, as in "French(fr)". Any other language gets 12.
    std::map<std::string, float> languageFontSize;

private:
    void Start() override;
    void SetFontSize();
};

}  // namespace hub
