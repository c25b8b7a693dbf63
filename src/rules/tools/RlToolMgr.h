#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "rules/tools/RlToolBase.h"
#include "rules/tools/RlToolCreateCard.h"
#include "rules/tools/RlToolNormal.h"

namespace rules {

// Owns the tools, knows the current one, and runs the tool bar: a button for each available tool but the normal one.
// The bar shows only when there is a choice, and is deaf while a move is half done.
class RlToolMgr {
public:
    static constexpr float m_ToolButtonWidth = 80;

    RlToolMgr();
    RlToolMgr(const RlToolMgr&) = delete;
    RlToolMgr& operator=(const RlToolMgr&) = delete;

    // By its class name, or none.
    RlToolBase* GetTool(std::string_view name) const;
    bool IsNormalToolCurrent() const { return m_CurrentTool == &m_ToolNormal; }
    int CountAvalaibleTools() const;
    bool ClicIsInsideATool(const Evt& evt) const;
    std::vector<engine::Rect> GetLToolRect() const;

    // Starts the tool, even if it is current already. An unknown name is logged.
    void SetTool(std::string_view name);
    // Answers whether the gesture changed the tool. One on the current tool's button is left to its rules.
    bool ReceiveClic(const Evt& evt);

    void DisableAll();
    // Finds the available tools, lays the bar out and silently goes back to the normal tool.
    void ComputeAvailability();
    // Lays the bar out for the present screen.
    void ComputeToolsPosition();
    void UpdateWaiting() { m_CurrentTool->UpdateWaiting(); }
    void GUIDraw();

    RlToolNormal m_ToolNormal;
    RlToolCreateCard m_ToolCreateCard;
    const std::vector<RlToolBase*> m_LTool{&m_ToolNormal, &m_ToolCreateCard};
    RlToolBase* m_CurrentTool = &m_ToolNormal;  // change it through SetTool

    bool m_ShowToolBar = true;
    engine::Rect m_RToolBar;

private:
    std::vector<RlToolBase*> ToolsWithButton() const;
    // The tool whose button, scaled by `reach`, lies under the finger.
    RlToolBase* FindTouchedTool(engine::Vector2 finger, float reach) const;
};

}  // namespace rules
