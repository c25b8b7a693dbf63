#pragma once

#include <optional>
#include <string>

#include "engine/canvas/Node.h"
#include "hub/screens/launchpad/LaunchpadAppItem.h"
#include "hub/screens/launchpad/LaunchpadScreenshots.h"

namespace hub {

// What somebody says about an app. Without a text, or with a full stop in its place, it is hidden.
class LaunchpadQuote : public engine::Component {
public:
    engine::ui::Node Tree();

    void SetQuote(const std::string& authorText, const std::string& bodyText);

private:
    engine::Ref<engine::Label> author;
    engine::Ref<engine::Label> body;
};

// The drawer that tells a parent about one app. Its texts follow the language.
class LaunchpadLearnMore : public engine::Component {
public:
    engine::ui::Node Tree();

    // A text of the hub. Where there is none, the first says so, and the second is empty.
    static std::string Localize(const std::string& key);
    static std::string Localize(const std::string& key, const std::vector<std::string>& arguments);

    void SetAppInfo(const LaunchpadAppItem& item, bool installed);
    // Apart from the rest, so that they don't hold up the drawer.
    void LazyLoadImages(const LaunchpadAppItem& item) { screenshots->SpawnScreenshots(item.screenshotIds); }
    // When it closes, in whatever way.
    void DropImages() { screenshots->Clear(); }
    void OnCloseLearnMoreClicked() { OnClose(); }

    engine::Event<> OnClose;
    engine::Event<> OnPlay;
    engine::Event<> OnDownload;

private:
    void Start() override;
    void ShowTexts();

    engine::Ref<engine::SceneObject> downloadAppButton;
    engine::Ref<engine::SceneObject> playButton;
    engine::Ref<engine::Picture> appIcon;
    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> age;
    engine::Ref<engine::Label> body;
    engine::Ref<LaunchpadQuote> quote;
    engine::Ref<LaunchpadScreenshots> screenshots;
    std::optional<LaunchpadAppItem> m_Item;
};

}  // namespace hub
