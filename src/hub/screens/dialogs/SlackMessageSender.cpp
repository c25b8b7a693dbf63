/*
 * Turns form fields and an optional file into one multipart POST and streams back the text of the
 * response. SendMessage builds the whole request first, with FormOf adjusting its content type,
 * and Post then sends it and waits. The channel ends the address, so "review" goes to the endpoint
 * followed by /review.
 */
#include "hub/screens/dialogs/SlackMessageSender.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/web/Web.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"

namespace hub {
namespace {

using namespace engine;

constexpr int kTimeoutSeconds = 10;

// The relay wants the boundary in quotes.
WebBody FormOf(const std::vector<WebBody::Part>& parts) {
    WebBody form = WebBody::Multipart(parts);
    // Turns boundary=abc into boundary="abc". This relies on the boundary being the last parameter
    // and on its equals sign being the first.
    form.contentType.insert(form.contentType.find('=') + 1, "\"").append("\"");
    return form;
}

// Takes the request by value, because a coroutine's reference parameter could dangle across the
// co_await.
Task<std::string> Post(WebRequest request, CancellationToken token) {
    const WebResponse response = co_await Web::Send(std::move(request), token);
    Log::Info("SlackMessageSender response:" + response.body);
    co_return response.body;
}

}  // namespace

Stream<std::string> SlackMessageSender::SendMessage(const FormFields& parameters, const std::string& channelId,
                                                    const std::string& fileName, const std::string& bytes) {
    std::vector<WebBody::Part> parts;
    for (const auto& [name, value] : parameters) parts.push_back({.name = name, .bytes = value});
    // A name of blanks alone counts as none, and then the bytes are left out too.
    if (!Trim(fileName).empty()) parts.push_back({"File", bytes, fileName, "application/octet-stream"});
    const WebRequest request{.method = "POST",
                             .url = m_Manager.BackendSettings().feedbackRelayEndpoint + "/" + channelId,
                             .body = FormOf(parts),
                             .timeout = kTimeoutSeconds};
    return Stream<std::string>::FromTask([request](CancellationToken token) { return Post(request, token); });
}

}  // namespace hub
