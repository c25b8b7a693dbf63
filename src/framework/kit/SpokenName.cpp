#include "framework/kit/SpokenName.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/ITextSource.h"

namespace framework::kit {

std::string SpokenName::Text() const {
    const engine::Canvas* const canvas = Object().GetComponentInParent<engine::Canvas>();
    engine::ITextSource* const texts = canvas ? canvas->TextSource() : nullptr;
    return (texts ? texts->FindText(m_Key) : std::nullopt).value_or(m_Key);
}

}  // namespace framework::kit
