#include "equation/cards/TreeTools.h"

#include "equation/cards/CardGroup.h"

namespace equation {

void Dissolve(CardGroup* group, int index) {
    const auto* inner = Cast<CardGroup>(group->Get(index));
    const bool outerSign = group->IsPositiv(index);
    group->RemoveChild(inner);
    for (const auto& [sign, card] : inner->m_LEqtGroupElt) group->Add(card, sign == outerSign, index++);
}

}  // namespace equation
