#include "leveltools/panels/BtRubber.h"

#include "engine/graphics/Texture.h"
#include "rules/moves/RlRuleCardDestruction.h"

namespace leveltools {

using namespace engine;

namespace {

constexpr Vector2 kPlace{0.24f, 0.95f};

bool& IsActive() {
    return rules::RlRuleCardDestruction::m_CardDestructionActivated;
}

const Texture* Picture() {
    return Texture::Load(IsActive() ? "Images/Editor/Rubber" : "Images/Editor/RubberGrey");
}

}  // namespace

BtRubber::BtRubber() : CVButton("BtRubber", kPlace) {
    IsActive() = false;
    m_Texture = m_ClickedTexture = Picture();
    m_Size = SizeOf(m_Texture);
    InputDown.Add(*this, [this] { Clicked(); });
}

BtRubber::~BtRubber() {
    IsActive() = false;
}

void BtRubber::Clicked() {
    IsActive() = !IsActive();
    m_Texture = m_ClickedTexture = Picture();
}

}  // namespace leveltools
