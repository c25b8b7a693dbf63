#pragma once

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "hub/screens/widgets/PageViewController.h"
#include "profiles/model/ProfileManagerState.h"

namespace hub {

class TovariFamilyManager;

// The page of the settings about the family's children.
class MyKidsView : public PageView {
public:
    engine::ui::Node Tree();

    std::string Title() const override { return "my-kids"; }
};

// A button for each child, which opens what can be changed about it, and one for a new child while there may be more.
// It follows the list of children.
class SettingsProfileListView : public engine::Component {
public:
    engine::ui::Node Tree();

    void OnCreateProfileClick() { OpenProfileCreation(); }

private:
    void Start() override;
    void OnNext(const profiles::ProfileManagerStatePtr& state) { FillProfiles(*state); }
    void FillProfiles(const profiles::ProfileManagerState& state);
    // As wide as its place allows, and of the same shape.
    engine::Task<> SetCellSize();
    engine::Task<> OpenProfileCreation();

    engine::Ref<TovariFamilyManager> tovariFamilyManager;
    engine::Subscription observationTask;
    // From the tap until that screen is there.
    bool m_IsOpening = false;
};

}  // namespace hub
