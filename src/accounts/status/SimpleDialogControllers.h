#pragma once

#include <string>

#include "accounts/login/LoginAccessSimpleDialogView.h"
#include "backend/login/BackendSettings.h"
#include "backend/login/ILoginAccessController.h"

namespace framework {
class IAnalytics;
}

// What follows a "yes" in each of the simple dialogs. A controller stands on the object of its dialog.
namespace accounts {

class IUserDialogManager;

class SimpleDialogController : public engine::Component {
protected:
    void Start() override;
    virtual void OnValidate() = 0;

    LoginAccessSimpleDialogView& SimpleDialogView() const { return *m_SimpleDialogView; }

private:
    engine::Ref<LoginAccessSimpleDialogView> m_SimpleDialogView;
};

// Reports the step, closes the dialog, and goes there.
class ReportingDialogController : public SimpleDialogController {
public:
    explicit ReportingDialogController(std::string event) : m_Event(std::move(event)) {}

    void Inject(engine::Container& container) override;

protected:
    void OnValidate() final;
    virtual void Go() = 0;

private:
    std::string m_Event;
    framework::IAnalytics* m_Analytics = nullptr;
};

class ApplicationQuitDialogController final : public ReportingDialogController {
public:
    ApplicationQuitDialogController() : ReportingDialogController("Quit Application") {}

private:
    void Go() override;
};

// Opens a page in the browser.
class WebPageDialogController : public ReportingDialogController {
public:
    WebPageDialogController(std::string event, std::string address)
        : ReportingDialogController(std::move(event)), m_Address(std::move(address)) {}

private:
    void Go() override;

    std::string m_Address;
};

class GoToAccountManagementLoginAccessDialogController final : public WebPageDialogController {
public:
    GoToAccountManagementLoginAccessDialogController();
};

class GoToClassManagementLoginAccessDialogController final : public WebPageDialogController {
public:
    GoToClassManagementLoginAccessDialogController();
};

class GoToTeacherGuideLoginAccessDialogController final : public WebPageDialogController {
public:
    GoToTeacherGuideLoginAccessDialogController();
};

// Nobody has settled yet what follows here.
class JoinNewClassLoginAccessDialogController final : public SimpleDialogController {
private:
    void OnValidate() override;
};

class ChangeClassLoginAccessDialogController final : public SimpleDialogController {
private:
    void Start() override;
    void OnValidate() override;
};

// Takes its dialog through a logout whenever that is shown.
class LogoutLoginAccessDialogController final : public engine::Component {
public:
    void Inject(engine::Container& container) override;

private:
    void Start() override;

    backend::ILoginAccessController* m_LoginAccessController = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
};

}  // namespace accounts
