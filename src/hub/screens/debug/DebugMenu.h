#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/TextField.h"
#include "framework/kit/Kit.h"
#include "hub/screens/widgets/PageViewController.h"

// The pages of the scene "TovariFamilyDebugMenu", for the maker's own people. Without a hub they only say so in the
// log.
namespace hub {

class TovariFamilyManager;

// Leads through the pages, and back to the launchpad.
class DebugPageViewController : public PageViewController {
public:
    engine::ui::Node Tree();
    std::string InitialPageTitle() const override { return pages.front()->Title(); }

    void CloseDebug();

private:
    void OnCreate() override;

    engine::Ref<engine::Label> title;
};

// Reads a value of the remote configuration.
class SplitToolInfoView : public PageView {
public:
    engine::ui::Node Tree();
    std::string Title() const override { return "SplitToolInfoView"; }

    void GetValue();

private:
    engine::Ref<engine::TextField> keyInput;
    engine::Ref<engine::Label> valueText;
};

// Chooses where the remote configuration comes from, and puts other values over it. Both hold for this run.
class SplitToolMenuView : public PageView {
public:
    engine::ui::Node Tree();
    std::string Title() const override { return "SplitTool"; }

    void OnEnvironmentSelect(int choice);
    void RefreshSplitToolData();
    void SetCustomField();

private:
    void OnCreate() override;
    static TovariFamilyManager* Manager();

    engine::Task<> Refetch();

    engine::Ref<engine::Dropdown> environmentDropdown;
    engine::Ref<engine::TextField> customValueKeyInput;
    engine::Ref<engine::TextField> CustomValueInput;
};

// Takes the hub back to its first start.
class DebugMenu1View : public PageView {
public:
    engine::ui::Node Tree();
    std::string Title() const override { return "Menu1"; }

    void ClearLocalDataAndRestart();
};

// Shows its button only to a child with the one nickname that opens the menu.
class DebugOpener : public engine::Component {
private:
    void OnCreate() override;
};

}  // namespace hub
