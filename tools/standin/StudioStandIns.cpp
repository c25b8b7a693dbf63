/*
 * Plays three services that share one pattern: Describe writes the service's address into the
 * deployment, and Answer returns nullopt for a call that isn't its own, so that StandIn asks the
 * next. Bad input is thrown as a Refusal or FormatError, which StandIn turns into a response.
 * Release files live on a Shelf, while reports and event types are kept in memory for this run,
 * with copies on disk if there is a folder.
 */
#include "standin/StudioStandIns.h"

#include "engine/core/Json.h"

namespace standin {

using namespace engine;

namespace {

struct Batch {
    Secret apiKey;
    // Left as Json, so that an event is written out with all its fields and not just those of
    // EventHead.
    std::vector<Json> events;
    ENGINE_SNAKE_CASE_FIELDS(apiKey, events)
};

struct EventHead {
    std::string eventType;
    std::string userId;
    std::string deviceId;
    ENGINE_SNAKE_CASE_FIELDS(eventType, userId, deviceId)
};

}  // namespace

void ReleasesStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["AppReleaseService"]["endPoint"] = origin + "/releases";
}

std::optional<WebResponse> ReleasesStandIn::Answer(const Call& call) {
    const std::optional<std::string> path = call.PathAfter("/releases/");
    if (!path) return std::nullopt;
    // A PUT goes on to the lookup below, so it is answered with the content it has just stored.
    if (call.method == "PUT") Publish(*path, call.body);
    const std::string* content = m_Files.Find(*path);
    if (!content) throw Refusal{HttpStatusCode::NotFound, "There is no such release file"};
    return WebResponse{.body = *content};
}

void DiagnosticsStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["DiagnosticsReporter"]["endPoint"] = origin + "/diagnostics";
}

std::optional<WebResponse> DiagnosticsStandIn::Answer(const Call& call) {
    if (call.method != "POST" || call.path != "/diagnostics") return std::nullopt;
    const Report report = ReadMultipart(call.body);
    if (report.empty() || report.front().name != "File") throw FormatError("A report begins with its file");
    if (!m_Setting.folder.empty()) {
        const std::string& archive = report.front().bytes;
        // Named by its content: the same archive sent twice leaves one file, but two entries in
        // `m_Reports`.
        Files::WriteSafely(m_Setting.folder / "diagnostics" / (Crypto::ToHex(Crypto::Md5(archive)) + ".zip"), archive);
    }
    m_Reports.push_back(report);
    return WebResponse{.status = HttpStatusCode::Created};
}

void AnalyticsStandIn::Describe(const std::string& origin, Json& deployment) const {
    // The key is random for each run, so a deployment text from an earlier run carries one that
    // Answer refuses.
    deployment["AmplitudeWebService"] = {{"endpoint", origin + "/2/httpapi"}, {"ApiKey", m_Key.Reveal()}};
}

std::optional<WebResponse> AnalyticsStandIn::Answer(const Call& call) {
    if (call.method != "POST" || call.path != "/2/httpapi") return std::nullopt;
    const auto batch = FromJsonText<Batch>(call.body);
    if (batch.apiKey != m_Key) throw FormatError("That is not the key");
    // A batch is taken whole or not at all.
    std::vector<std::string> types;
    std::string lines;
    // Types and lines are gathered aside first: if the third of three events is bad, the throw
    // comes before the file or `m_EventTypes` has changed.
    for (const Json& event : batch.events) {
        EventHead head;
        ReadJson(event, head);
        if (head.eventType.empty() || (head.userId.empty() && head.deviceId.empty())) {
            throw FormatError("An event needs a type, and a user or a device");
        }
        types.push_back(head.eventType);
        lines += event.dump() + "\n";
    }
    if (!m_Setting.folder.empty()) Files::Append(m_Setting.folder / "analytics.jsonl", lines);
    m_EventTypes.insert(m_EventTypes.end(), types.begin(), types.end());
    return JsonAnswer({{"events_ingested", types.size()}});
}

}  // namespace standin
