#include "hub/screens/debug/DebugMenu.h"

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/core/BuildEnv.h"
#include "framework/kit/FocusRing.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/HubTexts.h"
#include "hub/core/ProfileAutoStateTransferor.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/remote/SplitToolService.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// In the order of the enum.
const std::vector<std::string> kSplitToolEnvironments{"Development", "Production", "QA"};

Node Page(std::string name, Nodes children) {
    return Column(std::move(name), {.gap = 12, .align = kTop}, std::move(children));
}

const SceneEntry entry{"TovariFamilyDebugMenu", [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(Embed<DebugPageViewController>("Debug"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

// --- The menu

Node DebugPageViewController::Tree() {
    const auto tab = [this](const char* words, const char* page) {
        return Tab(words).Says(words).Grow().Set<Toggle>([this, page](Toggle& toggle) {
            toggle.onValueChanged.Add(*this, [this, page](bool isOn) {
                if (isOn) SetPage(page);
            });
        });
    };
    // clang-format off
    return ScreenLayer("Canvas", {
        Stack("Ground").Plate({"Hub/Morning"}),
        Column("Panel", {.padding = {36, 48, 52}, .gap = 12, .align = kTop}, {
            Text("title", kTitle).Into(title),
            Row("Tabs", {.gap = 8}, {tab("Read", "SplitToolInfoView"), tab("Change", "SplitTool"), tab("Reset", "Menu1")})
                .With<ToggleGroup>().Height(48),
            Embed<SplitToolInfoView>("SplitToolInfoView").Into(pages),
            Embed<SplitToolMenuView>("SplitToolMenuView").Into(pages),
            Embed<DebugMenu1View>("DebugMenu1View").Into(pages),
            CloseButton("Close").OnClick([this] { CloseDebug(); }),
        }).Plate(kSheet).At(kCenter).Size(680, 600).Or(Upright().Width(367).Padding({32, 32, 44})),
    });
    // clang-format on
}

void DebugPageViewController::OnCreate() {
    Object().GetComponentInChildren<Toggle>()->SetOnWithoutNotify(true);
    title->SetText(fmt::format("{} {}", framework::BuildEnv::GetBuildProductId().value_or(""),
                               framework::AppInfoUtility::GetVersion()));
}

void DebugPageViewController::CloseDebug() {
    if (TovariFamilyManager* const manager = TovariFamilyManager::Instance()) manager->GoToLaunchpadMenu(false);
}

// --- Reading a value

Node SplitToolInfoView::Tree() {
    // clang-format off
    return Page("Page", {
        Field("keyInput").Says("Key").Into(keyInput),
        SecondaryButton("Get").Says("Get value").OnClick([this] { GetValue(); }),
        Stack("Value", {Text("valueText", kProse).Into(valueText)}).Plate(kWell).Padding(16).Height(240),
    });
    // clang-format on
}

void SplitToolInfoView::GetValue() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    const std::string key = keyInput->Text();
    if (key.empty() || !manager) return Log::Warning("Missing key or TFam Manager");
    valueText->SetText(manager->SplitToolService->GetSplitToolString(key).value_or("No value found"));
}

// --- Changing values

Node SplitToolMenuView::Tree() {
    // clang-format off
    return Page("Page", {
        DropdownRow("environmentDropdown").Into(environmentDropdown),
        PaperButton("Refresh", "", "Icons/Synchronize").Says("Refresh").OnClick([this] { RefreshSplitToolData(); }),
        Field("customValueKeyInput").Says("Key").Into(customValueKeyInput),
        Field("CustomValueInput").Says("Value").Into(CustomValueInput),
        SecondaryButton("Set").Says("Set value").OnClick([this] { SetCustomField(); }),
    });
    // clang-format on
}

TovariFamilyManager* SplitToolMenuView::Manager() {
    TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) Log::Warning("TovariFamilyManager is null");
    return manager;
}

void SplitToolMenuView::OnCreate() {
    environmentDropdown->SetOptions(kSplitToolEnvironments);
    const TovariFamilyManager* const manager = Manager();
    if (!manager) return;
    const int current = static_cast<int>(manager->BackendSettings().splitToolEnv);
    Log::Info("Starting SplitToolEnv: " + kSplitToolEnvironments[current]);
    environmentDropdown->SetValueWithoutNotify(current);
    environmentDropdown->onValueChanged.Add(*this, [this](int choice) { OnEnvironmentSelect(choice); });
}

void SplitToolMenuView::OnEnvironmentSelect(int choice) {
    const TovariFamilyManager* const manager = Manager();
    if (!manager) return;
    Log::Info("Setting SplitToolEnv to: " + kSplitToolEnvironments.at(choice));
    manager->BackendSettings().SetSplitToolEnv(static_cast<SplitToolEnv>(choice));
    Log::Info("Attempting a SplitTool data refresh");
    Refetch();
}

Task<> SplitToolMenuView::Refetch() {
    co_await TovariFamilyManager::Instance()->SplitToolService->FetchData();
    Log::Info("Split tool data refreshed");
}

void SplitToolMenuView::RefreshSplitToolData() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) return Log::Warning("TovariFamilyManager is null, SplitTool refresh canceled");
    manager->SplitToolService->FetchData();
}

void SplitToolMenuView::SetCustomField() {
    const std::string key = customValueKeyInput->Text();
    const std::string value = CustomValueInput->Text();
    if (key.empty() || value.empty()) return Log::Warning("Both Key and Value must be filled");
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) return Log::Warning("TovariFamilyManager is not set");
    manager->SplitToolService->SetCustomValue(key, value);
    customValueKeyInput->SetText("");
    CustomValueInput->SetText("");
    Log::Info(fmt::format("Set {} = {}", key, value));
}

// --- Starting anew

namespace {

// The offline login leaves them to the next one.
Task<> RemoveChildren(TovariFamilyManager& manager) {
    const bool isOffline = manager.BackendSettings().backendEnvironment == BackendEnvironment::stub;
    for (const profiles::ProfilePtr& child : std::vector(manager.ProfileManager->Profiles())) {
        if (isOffline) {
            co_await manager.ProfileManager->SynchronizedDelete(child, {});
        } else {
            // The account keeps its children.
            manager.ProfileManager->Remove(child);
            ForgetSave(*manager.ProfileStateManagerFactory, child);
        }
    }
    ForgetPlaceholderSaves(*manager.ProfileStateManagerFactory);
}

// It leads away from the menu, so it belongs to the hub.
Task<> ClearAndRestart(TovariFamilyManager& manager) {
    manager.Spinner->SetVisible(true, &manager);
    std::exception_ptr failure;
    try {
        if (manager.LoginAccessController->LoggedIn()) co_await manager.LoginAccessController->Logout({}, false, true);
        co_await RemoveChildren(manager);
    } catch (const Error&) {
        failure = std::current_exception();
    }
    manager.Spinner->SetVisible(false, &manager);
    if (failure) {
        Log::Exception(failure, "logging out before everything is cleared");
        UserChoiceDialogExtension::RequestAlert(
            *manager.UserDialogManager, manager.LocalizeText("generic_error_unexpected_title"),
            manager.LocalizeText("generic_error_unexpected_message"), manager.LocalizeText("ok"))
            .Add(manager, {});
        co_return;
    }
    std::error_code unheeded;
    std::filesystem::remove_all(Folders::Cache(), unheeded);
    Preferences::DeleteAll();
    manager.GoToTovariFamilyIntro();
}

}  // namespace

Node DebugMenu1View::Tree() {
    const auto clear = [this] { ClearLocalDataAndRestart(); };
    return Page("Page", {DangerButton("Clear").Says("Clear local data and restart").OnClick(clear)});
}

void DebugMenu1View::ClearLocalDataAndRestart() {
    if (TovariFamilyManager* const manager = TovariFamilyManager::Instance()) ClearAndRestart(*manager);
}

// --- The way in

void DebugOpener::OnCreate() {
    static constexpr std::string_view kNickname = "Qzpv";
    TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) return Object().SetActive(false);
    Object().GetComponent<Button>()->onClick.Add(*this, [manager] { manager->GoToDebug(); });
    manager->ProfileManager->States().Add(*this, [this](const profiles::ProfileManagerStatePtr& state) {
        const auto current = std::ranges::find(state->profiles, state->current, &profiles::Profile::Id);
        Object().SetActive(current != state->profiles.end() && (*current)->Nickname() == kNickname);
    });
}

}  // namespace hub
