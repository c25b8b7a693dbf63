#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Node.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/scenes/SceneContext.h"

namespace test {

// Keeps what is reported, each event as "Toggle Teacher Mode enable=True".
class AnalyticsNotes : public framework::IAnalytics {
public:
    // Since the last call.
    std::vector<std::string> Take() { return std::exchange(m_Notes, {}); }

    void Initialize(const engine::Secret&, const std::string&) override {}
    void LogEvent(const std::string& eventName) override { m_Notes.push_back(eventName); }
    void LogEvent(const std::string& eventName, const framework::AnalyticsProperties& properties) override;
    void SetUserProperty(const std::string& propertyName, const framework::AnalyticsValue& value) override;
    void SetUserID(const std::string& userID) override { m_Notes.push_back("user id=" + userID); }

private:
    std::vector<std::string> m_Notes;
};

// A bench with one scene: the school's texts in its four languages, its dialogs, an analytics that keeps notes, and
// whatever screens and services the test brings. The screens are mounted before the services are bound.
class SchoolStage : public TestBench {
public:
    explicit SchoolStage(
        engine::ui::Nodes screens, framework::Installer services = [](engine::Container&) {},
        BenchSettings settings = {});

    engine::Container& Services() const { return *m_Container; }
    template <class T>
    T& Get() const {
        return Services().Resolve<T>();
    }

    // Those that the keys reach, and for which the screen reader has no words.
    std::vector<std::string> ControlsWithoutAName() const;

    // A culture such as "fr-FR".
    void SetLanguage(std::string_view culture);

    // Shared, since the scene outlives this part of the bench.
    const std::shared_ptr<AnalyticsNotes> analytics = std::make_shared<AnalyticsNotes>();

private:
    engine::SceneEntry m_Entry;
    std::shared_ptr<engine::Container> m_Container;
};

}  // namespace test
