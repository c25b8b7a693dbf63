#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/canvas/Button.h"
#include "hub/dialogs/UserDialogProvider.h"

namespace hub {

// A browser as part of a dialog.
class IBrowserDialog {
public:
    virtual ~IBrowserDialog() = default;

    virtual void OpenURL(const std::string& url) = 0;
    virtual void Dismiss() = 0;
    virtual void ClearBrowsingData() = 0;
};

// For a platform that can't put a page into a dialog: the page opens in its own browser, beside the program.
class ExternalBrowserDialog final : public IBrowserDialog {
public:
    void OpenURL(const std::string& url) override;
    void Dismiss() override;
    void ClearBrowsingData() override;
};

enum class BrowserDialogResult { ClosedByUser };

// Shows the page at "url" until the user closes it. Escape doesn't. For a product that stays in front during a login;
// ours opens the system's browser.
class BrowserDialog final : public UserDialog<BrowserDialogResult> {
public:
    engine::ui::Node Tree() override;

private:
    void OnRequestSubscribed(engine::Observer<BrowserDialogResult> observer,
                             const UserDialogParameters& parameters) override;
    void OnRequestDisposed() override { m_Click.Cancel(); }
    void OnRequestEscaped() override {}
    void HandleClose();

    engine::Ref<engine::Button> m_CloseButton;
    engine::Subscription m_Click;
    std::optional<engine::Observer<BrowserDialogResult>> m_Observer;
    std::unique_ptr<IBrowserDialog> m_BrowserDialog = std::make_unique<ExternalBrowserDialog>();
};

class BrowserDialogProvider final : public UserDialogProvider<BrowserDialogResult> {
public:
    BrowserDialogProvider() : UserDialogProvider(engine::ui::Embed<BrowserDialog>("BrowserDialog")) {}
};

namespace BrowserDialogExtension {

inline engine::Stream<BrowserDialogResult> RequestBrowserDialog(IUserDialogManager& manager, const std::string& url) {
    return manager.Request<BrowserDialogResult>({{"url", url}});
}

}  // namespace BrowserDialogExtension
}  // namespace hub
