#include "board/scenery/MthLevelCaisseEyes.h"

#include "board/LevelFunc.h"
#include "board/animations/ActionCaisseEyes.h"
#include "engine/core/Random.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "equation/cards/CardElementString.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

float nextTime = 0;

const StaticReset reset{[] { nextTime = 0; }};

void Schedule(int leastSeconds, int mostSeconds) {
    nextTime = Time::Now() + static_cast<float>(Random::Range(leastSeconds, mostSeconds + 1));
}

}  // namespace

void MthLevelCaisseEyes::StartEyes() {
    Schedule(18, 19);
}

void MthLevelCaisseEyes::FixedUpdate() {
    if (Time::Now() > nextTime) RepeatEyes();
}

void MthLevelCaisseEyes::RepeatEyes() {
    const CardList boxes = LevelFunc::FindAllX();
    if (boxes.empty()) return;
    Schedule(13, 16);

    auto* box =
        As<CardElementString>(boxes[static_cast<std::size_t>(Random::Range(0, static_cast<int>(boxes.size())))]);
    if (!box || box->prototype->m_CardType != CardType::Pokemon) return;
    box->m_ActionDraw = actions::Make<ActionCaisseEyes>(box);
    box->m_ActionDraw->StartAction();
}

}  // namespace board
