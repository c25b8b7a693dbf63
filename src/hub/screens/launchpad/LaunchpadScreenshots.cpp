/*
 * Fetches an app's pictures and shows them side by side in a scrolling row. SpawnScreenshots
 * mounts one component per id, and each hides itself, loads in a task of its own and appears once
 * its texture is there. A slow or failed picture therefore holds up none of the others, and the
 * row keeps the order of the ids, not of arrival. Each component destroys its texture along with
 * itself, so Clear has only the children to remove.
 */
#include "hub/screens/launchpad/LaunchpadScreenshots.h"

#include <filesystem>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "framework/kit/Kit.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/RequestBuilder.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// --- One

Node LaunchpadScreenshot::Tree() {
    return Stack("Screenshot", {Stack("Frame").Plate({"Hub/ScreenshotFrame"}).Fill()})
        .With<Picture>()
        .Size(kFit, kAll)
        .Into(image);
}

void LaunchpadScreenshot::LoadImageFromWeb(const std::string& id, Action onComplete) {
    Object().SetActive(false);
    Load(id, std::move(onComplete));
}

// The id comes by value because the coroutine outlives the call that starts it, and a reference
// could dangle after the first wait.
Task<> LaunchpadScreenshot::Load(std::string id, Action onComplete) {
    try {
        const Texture* const picture = co_await Fetch(std::move(id));
        // A request that ends without an image and without an error leaves the object hidden, with
        // no line in the log.
        if (!picture) co_return;
        SetImage(picture);
    } catch (const Error& error) {
        co_return Log::Exception(error, "a screenshot of an app");
    }
    if (onComplete) onComplete();
}

Task<const Texture*> LaunchpadScreenshot::Fetch(std::string id) {
    constexpr int kTimeoutSeconds = 10;
    const BackendSettings& backend = TovariFamilyManager::Instance()->BackendSettings();
    // The stub uses the bare file name of the id: "a/b.png" loads "Hub/Screenshots/b".
    if (backend.backendEnvironment == BackendEnvironment::stub) {
        // Without any server, the program's own.
        co_return Texture::Load("Hub/Screenshots/" + std::filesystem::path(id).stem().string());
    }
    const Texture* picture = nullptr;
    RequestBuilder::Request request{RequestBuilder::BuildRequest("GET", backend.cdnEndpoint + id, kTimeoutSeconds)};
    RequestBuilder::ExpectImageResponse(request, [&](const Texture* image) { picture = image; });
    co_await RequestBuilder::Send(request, Token());
    co_return picture;
}

void LaunchpadScreenshot::SetImage(const Texture* picture) {
    m_Picture = picture;
    image->SetTexture(picture);
    // The node takes its height from the row and its width from this aspect: 800 by 400 gives 2,
    // twice as wide as high. It is set before the object appears.
    CanvasRect::Of(Object()).SetAspect(picture->Size().x / picture->Size().y);
    Object().SetActive(true);
}

void LaunchpadScreenshot::OnDestroy() {
    Texture::Destroy(m_Picture);
}

// --- All

Node LaunchpadScreenshots::Tree() {
    return Scroll("Screenshots", Row("Row", {.gap = 16, .align = kLeft}).Or(Upright().Gap(8)).Into(parent),
                  Axis::Horizontal);
}

void LaunchpadScreenshots::Clear() {
    for (SceneObject* screenshot : parent->Children()) screenshot->Destroy();
}

void LaunchpadScreenshots::SpawnScreenshots(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) SpawnScreenshot(id);
}

void LaunchpadScreenshots::SpawnScreenshot(const std::string& id, LaunchpadScreenshot::Action onComplete) {
    SceneObject& object = Mount(Embed<LaunchpadScreenshot>("Screenshot"), *parent);
    // Loading comes after mounting, since SetImage needs the image that Tree fills in.
    object.GetComponent<LaunchpadScreenshot>()->LoadImageFromWeb(id, std::move(onComplete));
}

}  // namespace hub
