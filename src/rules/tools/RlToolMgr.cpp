/*
 * Chooses the current tool and lays out, draws and tests the buttons of the toolbar.
 * ComputeAvailability refreshes these in turn: the tools' flags, the layout made from them, the
 * current tool and the bar's visibility. Taps are then matched against the rectangles it left in
 * m_Where. The normal tool has no button of its own.
 */
#include "rules/tools/RlToolMgr.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"
#include "rules/RlRuleMgr.h"

namespace rules {

using namespace engine;

namespace {

constexpr float kBarLeft = 10;
// Small fingers miss: a button answers beyond its edge.
constexpr float kButtonReach = 1.5f;

}  // namespace

RlToolMgr::RlToolMgr() {
    ComputeToolsPosition();
}

RlToolBase* RlToolMgr::GetTool(std::string_view name) const {
    const auto found = std::ranges::find(m_LTool, name, &RlToolBase::Name);
    return found == m_LTool.end() ? nullptr : *found;
}

int RlToolMgr::CountAvalaibleTools() const {
    return static_cast<int>(std::ranges::count_if(m_LTool, &RlToolBase::m_IsAvalaible));
}

std::vector<RlToolBase*> RlToolMgr::ToolsWithButton() const {
    std::vector<RlToolBase*> tools;
    for (RlToolBase* tool : m_LTool) {
        if (tool != &m_ToolNormal && tool->m_IsAvalaible) tools.push_back(tool);
    }
    return tools;
}

RlToolBase* RlToolMgr::FindTouchedTool(Vector2 finger, float reach) const {
    if (!m_ShowToolBar || RlRuleMgr::Instance().IsInsideNonAutoState()) return nullptr;
    for (RlToolBase* tool : ToolsWithButton()) {
        // Neighbours share an edge, so enlarged areas overlap and the first tool in the list wins.
        if (gui::GeometryUtility::ZoomRect(tool->m_Where, reach).Contains(finger)) return tool;
    }
    return nullptr;
}

bool RlToolMgr::ClicIsInsideATool(const Evt& evt) const {
    return FindTouchedTool(evt.m_Pos, 1) != nullptr;
}

std::vector<Rect> RlToolMgr::GetLToolRect() const {
    std::vector<Rect> rects;
    if (!m_ShowToolBar) return rects;
    for (const RlToolBase* tool : ToolsWithButton()) rects.push_back(tool->m_Where);
    return rects;
}

void RlToolMgr::SetTool(std::string_view name) {
    RlToolBase* tool = GetTool(name);
    if (!tool) {
        Log::Info(fmt::format("Tool : {} does not exist!!", name));
        return;
    }
    m_CurrentTool = tool;
    tool->Start();
}

bool RlToolMgr::ReceiveClic(const Evt& evt) {
    const RlToolBase* tool = FindTouchedTool(evt.m_Pos, kButtonReach);
    // Another tap on the current tool's button is not claimed here, so the tool does not start
    // again.
    if (!tool || tool == m_CurrentTool) return false;
    SetTool(tool->Name());
    return true;
}

void RlToolMgr::DisableAll() {
    for (RlToolBase* tool : m_LTool) tool->DisableAll();
}

void RlToolMgr::ComputeAvailability() {
    for (RlToolBase* tool : m_LTool) tool->ComputeAvailability();
    ComputeToolsPosition();
    // Set directly, not through SetTool, so the normal tool's Start does not run.
    m_CurrentTool = &m_ToolNormal;
    m_ShowToolBar = CountAvalaibleTools() > 1;
}

void RlToolMgr::ComputeToolsPosition() {
    const float side = m_ToolButtonWidth;
    const float top = gui::GUIUtility::IpadScreen().y - 2 * side;
    // With a side of 50 and three tools available, the normal one among them, the bar is 100 wide
    // and the buttons start at 10 and 60. The max keeps the width from going below 0 when no tool
    // is available.
    m_RToolBar = {kBarLeft, top, side * static_cast<float>(std::max(0, CountAvalaibleTools() - 1)), side};

    float left = kBarLeft;
    for (RlToolBase* tool : ToolsWithButton()) {
        tool->m_Where = {left, top, side, side};
        left += side;
    }
}

void RlToolMgr::GUIDraw() {
    // A hidden bar also silences the drawing of the current tool's rules.
    if (!m_ShowToolBar) return;
    for (RlToolBase* tool : ToolsWithButton()) tool->GUIDrawButton(tool->m_Where, tool == m_CurrentTool);
    m_CurrentTool->GUIDraw();
}

}  // namespace rules
