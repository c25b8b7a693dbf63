#pragma once

#include <vector>

#include "engine/canvas/Node.h"
#include "hub/screens/launchpad/LaunchpadAppItem.h"

namespace hub {

// An app of the family, with the way into it, or else into its store. Whether it is installed is asked once.
class GameItem : public engine::Component {
public:
    engine::ui::Node Tree();

    void SetData(LaunchpadAppItem item);
    void RefreshText();

private:
    engine::Ref<engine::Picture> icon;
    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> subTitle;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Picture> buttonIcon;
    engine::Subscription subscription;
    LaunchpadAppItem appData;
    bool isDownloaded = false;
};

// Lists the apps of the family when it starts, and then shows the section that they stand in.
class ShowAllGamesCategories : public engine::Component {
public:
    engine::ui::Node Tree();

    std::vector<LaunchpadAppItem> appItems;

private:
    void Start() override;

    engine::Ref<engine::SceneObject> includedGames;
};

// All apps of the family, on a canvas of their own that lies behind the settings until it is asked for.
class ShowAllGamesViewController : public engine::Component {
public:
    engine::ui::Node Tree();

    void ShowView();
    void CloseView();

private:
    void Show(bool shown);
};

}  // namespace hub
