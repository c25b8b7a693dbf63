/*
 * Answers a request with an ordered fault if one fits, or else with what the services say.
 * operator() looks for the fault first; otherwise Answer obeys an order under `kOrders` or asks
 * the services in turn, and turns a Refusal or FormatError thrown on the way into a plain
 * response. Obey changes the faults and the token lifetime that later requests meet.
 */
#include "standin/StandIn.h"

#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace standin {
namespace {

using namespace engine;

constexpr std::string_view kOrders = "/stand-in/";

}  // namespace

std::string StandIn::Deployment(const std::string& origin) const {
    Json deployment = Json::object();
    for (const auto& service : m_Services) service->Describe(origin, deployment);
    return deployment.dump(2) + "\n";
}

WebResponse StandIn::operator()(const WebRequest& request) {
    const std::string name = request.Describe();
    // Orders are exempt, or a lasting fault that fits the whole host would also strike the DELETE
    // that clears it.
    const std::optional<Fault> fault = Contains(name, kOrders) ? std::nullopt : TakeFault(name);
    if (!fault) return Answer(request);
    switch (fault->kind) {
    case Fault::Kind::Status: return {.status = static_cast<HttpStatusCode>(fault->status), .body = fault->body};
    case Fault::Kind::Stall: throw WebError::TimedOut();
    case Fault::Kind::CutShort:
        // Answer runs before the throw, so what the request changes stays changed although the
        // client sees an error.
        throw WebError::Of(WebError::Kind::Data, request, "the answer breaks off", Answer(request));
    case Fault::Kind::Gone: break;
    }
    throw WebError::Of(WebError::Kind::Connection, request, "nobody is there");
}

std::optional<Fault> StandIn::TakeFault(const std::string& request) {
    const auto found = std::ranges::find_if(m_Faults, [&](const Fault& each) { return Contains(request, each.where); });
    if (found == m_Faults.end()) return std::nullopt;
    // A copy, because the erase below ends the stored one. With `times` 2 the first strike leaves
    // 1 and the second erases it; 0 skips the countdown.
    const Fault fault = *found;
    if (found->times > 0 && --found->times == 0) m_Faults.erase(found);
    return fault;
}

WebResponse StandIn::Answer(const WebRequest& request) {
    try {
        const Call call(request);
        if (call.PathAfter(kOrders)) return Obey(call);
        for (const auto& service : m_Services) {
            // Services are asked in the order they were added, and the first that returns an
            // answer ends the search.
            if (std::optional<WebResponse> answer = service->Answer(call)) return std::move(*answer);
        }
        return {.status = HttpStatusCode::NotFound, .body = "No service has this path"};
    } catch (const Refusal& refusal) {
        return {.status = refusal.status, .body = refusal.reason};
    } catch (const FormatError& error) {
        return {.status = HttpStatusCode::BadRequest, .body = error.what()};
    }
}

WebResponse StandIn::Obey(const Call& call) {
    const std::string order = call.method + " " + *call.PathAfter(kOrders);
    if (order == "POST tokens") return {.body = m_Tokens.Issue(call.Query("user")).Reveal()};
    if (order == "PUT tokens") {
        LetTokensLast(FromJsonText<int>(call.Query("seconds")));
    } else if (order == "POST faults") {
        Spoil(FromJsonText<Fault>(call.body));
    } else if (order == "DELETE faults") {
        ClearFaults();
    } else {
        throw Refusal{HttpStatusCode::NotFound, "There is no such order"};
    }
    return {.status = HttpStatusCode::NoContent};
}

}  // namespace standin
