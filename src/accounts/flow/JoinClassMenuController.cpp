#include "accounts/flow/JoinClassMenuController.h"

#include <algorithm>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/login/LoginTexts.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "backend/http/BackendErrors.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts {

using namespace engine;
using backend::BackendException;
using backend::BackendNetworkException;
using backend::GroupInfo;
using framework::LegacyLocalizationManager;

std::string JoinClassMenuController::ClassCodeMessage() {
    return LegacyLocalizationManager::Get("Corvane.ClassCodeMenu.ClassCodeMessage");
}

std::string JoinClassMenuController::InvalidCodeMessage(const std::string& classCode) {
    return LegacyLocalizationManager::Get("Corvane.ErrorMessage.InvalidClassCode", classCode);
}

void JoinClassMenuController::Inject(Container& container) {
    ScreenController::Inject(container);
    container.Fill(m_GroupService, m_ProfileManager, m_UserDialog, m_UserTypeManager);
}

Task<> JoinClassMenuController::OnJoin(std::string classCode) {
    co_await Delay(0.25f);
    co_await ClassCodeValidation(std::move(classCode));
}

Task<> JoinClassMenuController::ClassCodeValidation(std::string classCode) {
    std::exception_ptr failure;
    try {
        const profiles::ProfilePtr profile = m_ProfileManager->Current();
        if (!profile) throw InvalidOperationError("There is no profile that could join a class");
        const GroupInfo joined = co_await Join(profile, classCode);
        if (std::ranges::count(GetGroupViewDatas(*profile), ProfileViewData::Group(joined)) > 0) {
            Log::Info("===> Is already a member of this group");
        } else {
            AddGroup(*profile, {.id = joined.id, .name = joined.name, .code = joined.code});
            m_ProfileManager->Update(profile);
        }
        Complete();
        co_return;
    } catch (const Error&) {
        failure = std::current_exception();
    }
    co_await DisplayError(failure, classCode);
    Screen()->ReInitializeView();
}

void JoinClassMenuController::Start() {
    Screen()->OnJoin.Add(*this, [this](const std::string& classCode) { OnJoin(classCode); });
}

Task<GroupInfo> JoinClassMenuController::Join(profiles::ProfilePtr profile, std::string classCode) {
    if (m_UserTypeManager->UserType() == UserType::Student) {
        const GroupInfo joined = co_await m_GroupService->JoinGroup(classCode, Token());
        if (joined.id.empty()) throw InvalidClassCodeException(classCode);
        co_return joined;
    }
    const std::vector<GroupInfo> groups = co_await m_GroupService->GetGroupsInfo(Token());
    const auto group = std::ranges::find(groups, classCode, &GroupInfo::code);
    if (group == groups.end()) throw InvalidClassCodeException(classCode);
    co_return co_await m_GroupService->AddStudentToGroup(profile->Id(), group->id, Token());
}

Task<> JoinClassMenuController::DisplayError(std::exception_ptr error, std::string classCode) {
    const auto* const refusal = ErrorAs<BackendException>(error);
    const bool isUnknownCode =
        ErrorAs<InvalidClassCodeException>(error) || (refusal && refusal->StatusCode == HttpStatusCode::NotFound);
    const bool isOffline = ErrorAs<BackendNetworkException>(error) != nullptr;
    std::string message = LoginTexts::SomethingWrong_Message();
    if (isUnknownCode) {
        message = InvalidCodeMessage(classCode);
    } else if (isOffline) {
        backend::WarnOfNetworkError(error);
        message = LoginTexts::NoConnexion_Message();
    } else {
        Log::Exception(Error("Unexpected exception", error), "joining a class");
    }
    try {
        co_await RequestChoice(*m_UserDialog, {.title = ClassCodeMessage(),
                                               .message = std::move(message),
                                               .ok = isOffline ? LoginTexts::Ok() : LoginTexts::TryAgain()})
            .First(Token());
    } catch (const OperationCancelled&) {
    }
}

}  // namespace accounts
