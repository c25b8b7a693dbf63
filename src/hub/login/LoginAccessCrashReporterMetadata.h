#pragma once

#include <optional>
#include <string>

#include "engine/scene/Component.h"

namespace hub {

// The platform's reporter of crashes, which adds such facts to its reports. A desktop has none.
class ICrashReporter {
public:
    virtual ~ICrashReporter() = default;
    // None removes it.
    virtual void SetUserMetadata(const std::string& key, const std::optional<std::string>& value) = 0;
};

// Keeps the crash reports labelled with whoever has logged in last. A logout changes nothing. For a platform with such
// a reporter; ours has none.
class LoginAccessCrashReporterMetadata : public engine::Component {
public:
    // The reporter must outlive it.
    explicit LoginAccessCrashReporterMetadata(ICrashReporter& reporter) : m_Reporter(reporter) {}

protected:
    void Start() override;

private:
    void Record(std::optional<std::string> userId);

    ICrashReporter& m_Reporter;
};

}  // namespace hub
