#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace framework::kit {

// What the screen reader says for a control that shows no words, by the key of the text:
//     RoundButton("Next", Tone::Secondary, "Icons/Next").With<SpokenName>("Corvane.Spoken.Next")
// It also wins over the words that a control does show.
class SpokenName : public engine::Component {
public:
    using WithoutFrameHooks = SpokenName;

    explicit SpokenName(std::string key) : m_Key(std::move(key)) {}

    // In the language of its canvas.
    std::string Text() const;

private:
    std::string m_Key;
};

}  // namespace framework::kit
