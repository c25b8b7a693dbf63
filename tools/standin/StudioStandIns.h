#pragma once

#include <string>
#include <vector>

#include "engine/core/Secret.h"
#include "standin/Service.h"
#include "standin/Shelf.h"
#include "standin/Tokens.h"

// The three services through which the studio and the game hear of each other.
namespace standin {

// Plain files under "/releases/". There are none until somebody PUTs or publishes one.
class ReleasesStandIn : public IService {
public:
    ReleasesStandIn(const Setting& setting, const Tokens&) : m_Files(setting, "releases") {}

    // As "com.corvane.duzavur/linux/latest.json".
    void Publish(const std::string& path, std::string content) { m_Files.Put(path, std::move(content)); }

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    Shelf<std::string> m_Files;
};

// Takes reports at "/diagnostics". With a folder, it leaves each archive there as "diagnostics/DIGEST.zip".
class DiagnosticsStandIn : public IService {
public:
    using Report = std::vector<engine::WebBody::Part>;

    DiagnosticsStandIn(const Setting& setting, const Tokens&) : m_Setting(setting) {}

    // Of this run, oldest first.
    const std::vector<Report>& Reports() const { return m_Reports; }

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    const Setting& m_Setting;
    std::vector<Report> m_Reports;
};

// Takes batches at "/2/httpapi", under a key that it makes for this run. With a folder, it adds each event to
// "analytics.jsonl" there.
class AnalyticsStandIn : public IService {
public:
    AnalyticsStandIn(const Setting& setting, const Tokens&) : m_Setting(setting) {}

    const engine::Secret& Key() const { return m_Key; }
    // Of the events of this run, as they came.
    const std::vector<std::string>& EventTypes() const { return m_EventTypes; }

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    const Setting& m_Setting;
    engine::Secret m_Key{engine::Crypto::ToHex(engine::Crypto::RandomBytes(16))};
    std::vector<std::string> m_EventTypes;
};

}  // namespace standin
