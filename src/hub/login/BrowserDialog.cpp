#include "hub/login/BrowserDialog.h"

#include "backend/oauth/Browser.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {
namespace {

using namespace engine;
using namespace framework::kit;
using backend::BrowserUtils::PlatformBrowser;

void LogEvent(const std::string& eventName) {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (manager && manager->Analytics) manager->Analytics->LogEvent(eventName);
}

}  // namespace

void ExternalBrowserDialog::OpenURL(const std::string& url) {
    PlatformBrowser()->OpenURL(url, /*autoClose=*/false, /*fullscreen=*/false);
}

void ExternalBrowserDialog::Dismiss() {
    PlatformBrowser()->Dismiss();
}

void ExternalBrowserDialog::ClearBrowsingData() {
    PlatformBrowser()->ClearBrowsingData();
}

// clang-format off
Node BrowserDialog::Tree() {
    return DialogLayer("BrowserDialog", {
        Backdrop("Overlay"),
        Safe({
            RoundButton("Close", Tone::Paper, "Icons/Close").At(kTopRight, {-16, -16}).Into(m_CloseButton),
        }),
    });
}
// clang-format on

void BrowserDialog::OnRequestSubscribed(Observer<BrowserDialogResult> observer,
                                        const UserDialogParameters& parameters) {
    m_Observer = std::move(observer);
    m_Click = m_CloseButton->onClick.Subscribe(WhileAlive([this] { HandleClose(); }));
    LogEvent("Browser Dialog Shown");
    m_BrowserDialog->OpenURL(parameters.Text("url"));
}

void BrowserDialog::HandleClose() {
    m_BrowserDialog->Dismiss();
    LogEvent("Browser Dialog Closed");
    const Observer<BrowserDialogResult> observer = *m_Observer;
    observer.Next(BrowserDialogResult::ClosedByUser);
    observer.Complete();
}

}  // namespace hub
