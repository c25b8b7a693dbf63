#include "leveltools/panels/BtRubber.h"

#include <utility>

#include "engine/graphics/Texture.h"
#include "rules/moves/RlRuleCardDestruction.h"

namespace leveltools {

using namespace engine;
using rules::RlRuleCardDestruction;

BtRubber::BtRubber(Vector2 place, std::string picture) : CVButton("BtRubber", place), m_Picture(std::move(picture)) {
    Activate(false);
    m_Size = SizeOf(m_Texture);
    InputDown.Add(*this, [this] { Clicked(); });
}

BtRubber::~BtRubber() {
    RlRuleCardDestruction::m_CardDestructionActivated = false;
}

bool BtRubber::IsActive() {
    return RlRuleCardDestruction::m_CardDestructionActivated;
}

void BtRubber::Clicked() {
    Activate(!IsActive());
}

void BtRubber::Activate(bool isActive) {
    RlRuleCardDestruction::m_CardDestructionActivated = isActive;
    m_Texture = m_ClickedTexture = Texture::Load(isActive ? m_Picture : m_Picture + "Grey");
}

}  // namespace leveltools
