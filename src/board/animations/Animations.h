#pragma once

// Everything that a move composes its animation of.

#include "actions/Compose.h"
#include "board/animations/ActionAnim.h"
#include "board/animations/ActionAnimAdivA.h"
#include "board/animations/ActionAnimKillZero.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/ActionCardBase.h"
#include "board/animations/ActionCardGoTo.h"
#include "board/animations/ActionCardMoveToBubble.h"
#include "board/animations/ActionCardShow.h"
#include "board/animations/ActionCardTurn.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/ActionDrawCard.h"
#include "board/animations/BoardUpkeep.h"
#include "board/animations/FactorSlides.h"
#include "board/animations/FloatingCards.h"
#include "board/animations/TreeEdits.h"
