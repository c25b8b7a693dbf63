#pragma once

#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "gui/input/MouseController.h"
#include "gui/menu/IMenuOverlay.h"

namespace gui {

// Remembers recent input and moves, and shows them over the menus and the play screen. The D key steps through off,
// everything, and the level alone. What it remembers is process-wide and made of plain values,
// so any floor reports to it without a container.
class DebugManager : public IMenuOverlay {
public:
    enum class ShowDebugStatus { Nothing, All, LevelOnly, Max };

    // For developers: anything but `Nothing` wins over the key.
    static inline ShowDebugStatus FORCE_DEBUG = ShowDebugStatus::Nothing;
    static inline ShowDebugStatus m_ShowDebug = ShowDebugStatus::Nothing;

    static ShowDebugStatus GetShowDebug();

    // `clicType` says how the rule was run, such as "ExecuteDragEnd".
    static void RegisterRuleExecute(std::string_view ruleName, const MouseController::Evt& evt,
                                    std::string_view clicType);
    static void RegisterIPhoneTouch(int count);
    static void RecordLastMovedCardPosition(engine::Vector2 position);
    static void NotifyBlockInput(bool blocked, std::string_view name);
    // The play screen names its level, and takes the name back with "" when it ends.
    static void SetLevelId(std::string levelId);
    // Forgets the last level's touches, moves and card.
    static void Clear();

    void Update() override;
    void OnGUI() override;
};

}  // namespace gui
