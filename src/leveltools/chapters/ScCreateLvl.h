#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "gui/menu/Menu.h"
#include "levels/ChapterMap.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "leveltools/panels/WarningSign.h"

namespace leveltools {

class BtFinder;

// The chapter map: where a designer makes, opens, copies and deletes chapters, puts their levels in order, and goes on
// to the level editor. The map can be drawn on, but what is saved is always one chain through all levels.
// Until a chapter is open, the list of chapters is.
class ScCreateLvl final : public gui::Menu {
public:
    enum class ChapterCreatorState { NONE, ADD_NODE, DEL_NODE, EDIT_NODE, SCISSOR_LINK, INVERT_NODE };

    ScCreateLvl();
    ~ScCreateLvl() override;

private:
    using State = ChapterCreatorState;
    using LvlNode = levels::LvlNode;

    void InternalAwake() override;
    void InternalOnDisable() override;
    void Start() override;
    void Update() override;
    void OnGUI() override;
    bool HandleOnScBackButton() override;
    void OnButtonBackButtonClicked() override;

    // Chapters
    void AddFinder();
    void CheckChapterSelectedData(const std::string& name);
    void EventNewDirectory();
    void EventDelDirectory();
    void EventDuplicateDirectory();
    void ShowOpenChapter();
    void LoadPictures();
    void Save();
    void CreationEqt();

    // Tools
    void AddTools();
    void ToggleTool(State tool);
    void SetTool(State tool);
    void PulseTool();
    void UseTool(engine::Vector2 mouse);
    void LinkTo(LvlNode* node);
    void CutAt(engine::Vector2 mouse);
    void SwapWith(LvlNode* node);
    void InvertToLvl(int first, int second);

    // Drawing
    void DrawMap();
    void DrawNode(LvlNode& node);
    void DrawControls();
    void DrawToolAtWork() const;
    // On the screen. A press there is not meant for the map.
    engine::Rect Control(const engine::Rect& rect);
    bool IsOnMap(engine::Vector2 point) const;

    std::optional<ReferenceScreen> m_ReferenceScreen;
    std::shared_ptr<BtFinder> m_BtFinder;
    WarningSign m_Warning;

    levels::LvlNodes m_LLvlNode;
    const engine::Texture* m_FondTxt = nullptr;
    const engine::Texture* m_FgTex = nullptr;
    engine::Vector2 m_DecalIco;  // the size of a node's icon

    std::vector<gui::ButtonPtr> m_Tools;
    State m_State = State::NONE;
    actions::Stopwatch m_SinceToolOn;
    LvlNode* m_NodeSelected = nullptr;
    LvlNode* m_InvertNode1 = nullptr;
    std::vector<engine::Rect> m_Controls;
};

}  // namespace leveltools
