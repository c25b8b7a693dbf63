/*
 * Flips one static flag of the card destruction rule and shows its state as a coloured or grey
 * picture. The flag is shared by the whole program, so a second rubber would switch the same one.
 */
#include "leveltools/panels/BtRubber.h"

#include <fmt/format.h>

#include <utility>

#include "engine/graphics/Texture.h"
#include "rules/moves/RlRuleCardDestruction.h"

namespace leveltools {

using namespace engine;
using rules::RlRuleCardDestruction;

BtRubber::BtRubber(Vector2 place, std::string folder) : CVButton("BtRubber", place), m_Folder(std::move(folder)) {
    // Comes before the size, which is taken from the picture that this loads.
    Activate(false);
    m_Size = SizeOf(m_Texture);
    InputDown.Add(*this, [this] { Clicked(); });
}

BtRubber::~BtRubber() {
    // The static flag outlives the button, and would otherwise stay on after it.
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
    m_Texture = m_ClickedTexture = Texture::Load(fmt::format("Images/{}/Rubber{}", m_Folder, isActive ? "" : "Grey"));
}

}  // namespace leveltools
