#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/Node.h"
#include "engine/tasks/Cancellation.h"

namespace hub {

// One picture of an app, from the server of the family's pictures. It stays unseen until it has come, and whatever
// else comes is a line in the log.
class LaunchpadScreenshot : public engine::Component {
public:
    using Action = std::function<void()>;

    engine::ui::Node Tree();

    // `onComplete` may be none. It hears nothing of a failure.
    void LoadImageFromWeb(const std::string& id, Action onComplete = {});

private:
    void OnDestroy() override;

    engine::Task<> Load(std::string id, Action onComplete);
    engine::Task<const engine::Texture*> Fetch(std::string id);
    void SetImage(const engine::Texture* picture);

    engine::Ref<engine::Picture> image;
    const engine::Texture* m_Picture = nullptr;
};

// A row of them, in the order of their ids.
class LaunchpadScreenshots : public engine::Component {
public:
    engine::ui::Node Tree();

    // Also withdraws what is still on its way.
    void Clear();
    void SpawnScreenshots(const std::vector<std::string>& ids);
    void SpawnScreenshot(const std::string& id, LaunchpadScreenshot::Action onComplete = {});

private:
    engine::Ref<engine::SceneObject> parent;
};

}  // namespace hub
