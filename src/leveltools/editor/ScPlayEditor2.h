#pragma once

#include "play/screen/ScPlayBase.h"

namespace leveltools {

// The level editor: the play screen on which a designer builds an equation with the game's own moves, chooses what
// the level allows, tries it out, records it and saves it into the open chapter.
// It starts with an empty level and the list of the chapter's levels.
class ScPlayEditor2 final : public play::ScPlayBase {
public:
    // For whoever loads the play scene with the level type `Editor`, as an extra binding of its container.
    static void Install(engine::Container& container);
};

}  // namespace leveltools
