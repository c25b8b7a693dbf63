/*
 * Takes the film from the choice of a format to its end. Launch picks the format and subscribes to
 * the view, LoadSubtitles fetches the text if there is any to fetch, and Play starts the player;
 * waiting for a connection or for subtitles happens through callbacks between these steps. A
 * missing format or address completes the screen without playing, while failed subtitles only cost
 * the subtitles. m_KeepsAwake remembers whether the display is being kept awake, so that each way
 * out can undo it.
 */
#include "hub/screens/video/VideoScreenViewController.h"

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scenes.h"
#include "hub/core/HubTexts.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/InternetGate.h"
#include "hub/service/ITovariFamilyService.h"

namespace hub {

using namespace engine;

namespace {

// Nothing in the hub leads here yet, so this shows the film by itself, and then goes on to the islands.
class VideoScene : public Component {
    void Start() override {
        TovariFamilyManager& manager = *TovariFamilyManager::Instance();
        const auto goOn = [&manager] { manager.GoToIslandsOverview(); };
        // Success and failure both go on to the islands, so a film that can't be played doesn't
        // hold the user here.
        Node::Get<VideoScreenViewController>(Object())
            .Launch(manager, nullptr)
            .Add(
                *this, [goOn](const ScreenCompletionPtr&) { goOn(); }, [goOn](std::exception_ptr) { goOn(); });
    }

    using Node = ui::Node;
};

const SceneEntry entry{"TovariFamilyVideo", [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(ui::Embed<VideoScreenView>("Video")
                                     .With<VideoScreenViewController>()
                                     .With<VideoAnalyticsHandler>()
                                     .Then([](SceneObject& video) {
                                         // Launch and the analytics handler's Start both go
                                         // through the view, so these references have to be set
                                         // before either runs.
                                         auto& view = ui::Node::Get<VideoScreenView>(video);
                                         ui::Node::Get<VideoScreenViewController>(video).screen = view;
                                         ui::Node::Get<VideoAnalyticsHandler>(video).VideoScreenView = view;
                                     })
                                     .With<VideoScene>(),
                                 scene);
                       }};

}  // namespace

void VideoScreenViewController::Launch(const ScreenLaunchDataPtr&) {
    productVideoSettings = VideoSettings::Load();
    const VideoSetting* const closest =
        productVideoSettings.GetClosestVideoSettingToRatio(engine::Screen::Size().x / engine::Screen::Size().y);
    if (!closest) return Complete();
    // A copy, because Play needs the format later, after the callbacks, and closest only points
    // into the list of productVideoSettings.
    settingForCurrentScreen = *closest;
    VideoScreenView& view = *ScreenControllerOf::Screen();
    view.CanvasVideoPlayer().SetSize({static_cast<float>(closest->width), static_cast<float>(closest->height)});
    // Drops what an earlier Launch subscribed, or each event would be answered twice.
    m_Listening.Clear();
    m_Listening.Add(
        view.OnVideoComplete.Subscribe(WhileAlive([this](VideoPlayer& source) { OnVideoComplete(source); })));
    m_Listening.Add(view.OnVideoError.Subscribe(
        WhileAlive([this](VideoPlayer&, const std::string& message) { OnVideoError(message); })));
    // The connection is checked for an embedded film as well. Without one, the popup comes first
    // and its callback carries on with the subtitles.
    if (Manager->IsInternetReachable()) return LoadSubtitles();
    Keep(Manager->InternetGate->ShowNoConnectionPopup(WhileAlive([this] { LoadSubtitles(); }), false));
}

void VideoScreenViewController::LoadSubtitles() {
    const std::string language = LocalizationUtility::GetApplicationLanguageCode();
    const std::string& link = productVideoSettings.httpLiveStreamingLink;
    // An English interface goes without subtitles. The built-in settings have no link, so with
    // them the film starts without a request in any language.
    if (language == "en" || link.empty()) return Play();
    const auto show = [this](const std::string& text) {
        ScreenControllerOf::Screen()->SubtitleDisplayer().LoadFromString(text);
        Play();
    };
    const auto doWithout = [this](std::exception_ptr error) {
        Log::Exception(error, "the subtitles");
        Play();
    };
    Manager->Service->LoadSubtitles(link, language).Add(*this, show, doWithout);
}

void VideoScreenViewController::Play() {
    const std::string& embedded = settingForCurrentScreen.embeddedVideoPath;
    const std::string address =
        productVideoSettings.useEmbeddedVideo
            ? (Resources::Root() / embedded).string()
            : settingForCurrentScreen.GetURLForLanguageCode(LocalizationUtility::GetApplicationLanguageCode());
    // Empty when the film comes from the web and neither the language nor externalVideoUrl gives
    // an address.
    if (address.empty()) return Complete();
    VideoPlayer& player = *ScreenControllerOf::Screen()->VideoPlayer();
    player.SetUrl(address);
    m_KeepsAwake = true;
    Display::KeepAwake(true);
    player.Play();
}

void VideoScreenViewController::OnVideoComplete(VideoPlayer& source) {
    LetScreenSleep();
    // Has to come before Complete, which destroys the player.
    source.Stop();
    Complete();
}

void VideoScreenViewController::OnVideoError(const std::string& message) {
    // With this beginning the message is no reason to end: the film keeps its listeners and the
    // display stays awake.
    if (message.starts_with("Player having difficulty streaming video")) return;
    LetScreenSleep();
    Error(AsExceptionPtr(engine::Error("video player error:" + message)));
}

void VideoScreenViewController::Complete(ScreenCompletionPtr completeStatus) {
    // Completing may lead to another scene, as it does for VideoScene, so the view is held in a
    // Ref and tested again before its player is destroyed.
    const Ref<VideoScreenView> view = ScreenControllerOf::Screen();
    m_Listening.Clear();
    ScreenController::Complete(std::move(completeStatus));
    if (view) view->DestroyVideoPlayer();
}

// The scene may go in the middle of the film.
void VideoScreenViewController::OnDestroy() {
    LetScreenSleep();
}

void VideoScreenViewController::LetScreenSleep() {
    // The end, an error and OnDestroy may all come here; only the first call after Play releases
    // the display, and without Play none does.
    if (std::exchange(m_KeepsAwake, false)) Display::KeepAwake(false);
}

}  // namespace hub
