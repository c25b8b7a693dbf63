#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/support/TestBench.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/persistence/DataPersistence.h"
#include "hub/core/QuietSecretStore.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/UserDialogManager.h"

namespace test {

// Writes down what is reported, as "Open App app_name=duzavur".
struct EventList : framework::IAnalytics {
    void Initialize(const engine::Secret&, const std::string&) override {}
    void LogEvent(const std::string& eventName) override { LogEvent(eventName, {}); }
    void LogEvent(const std::string& eventName, const framework::AnalyticsProperties& properties) override;
    void SetUserProperty(const std::string& propertyName, const framework::AnalyticsValue& value) override;
    void SetUserID(const std::string& userID) override { events.push_back("user " + userID); }

    std::vector<std::string> events;
};

// The parent in front of the hub, who is asked for a yes or no. An open question waits for the test.
class Parent : public hub::IUserDialogProvider<bool> {
public:
    engine::Stream<bool> Request(hub::UserDialogParameters parameters) override;

    int QuestionCount() const { return static_cast<int>(m_Questions->size()); }
    // Of the newest question.
    const hub::UserDialogParameters& Question() const { return m_Questions->back().parameters; }
    void Answer(bool yes);

private:
    struct Asked {
        hub::UserDialogParameters parameters;
        engine::Observer<bool> observer;
    };

    // The hub may drop a question later than the bench drops the parent.
    std::shared_ptr<std::vector<Asked>> m_Questions = std::make_shared<std::vector<Asked>>();
};

// A hub without scenes: the manager with its settings, session, texts and dialogs. A test adds what else it needs, and
// says what the product or the saved login is like before it calls anybody. Nobody is logged in, and there is internet.
class HubBench : public TestBench {
public:
    explicit HubBench(std::string deployment = "{}");

    hub::TovariFamilyManager& Manager() { return *m_Manager; }
    // Ends the program, and starts it on the same files. Services that the test has added are gone.
    void Restart();

    Parent parent;
    std::shared_ptr<EventList> analytics;
    bool isOnline = true;
    // What the browser was told to show, oldest first.
    std::vector<std::string> pages;

private:
    void Install();

    std::string m_Deployment;
    std::optional<framework::DataPersistence> m_Storage;
    std::optional<engine::SecretStore> m_Secrets;
    engine::Ref<hub::TovariFamilyManager> m_Manager;
};

}  // namespace test
