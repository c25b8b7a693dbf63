/*
 * Answers the calls under "/oauth/", leaving the protocol to an OAuthServer and adding the pages
 * that a person sees. Authorize is called twice for a login: first without a user, when it shows
 * the list of people, then through a link of that list which names one, when it redirects.
 */
#include "standin/AccountStandIn.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "standin/People.h"

namespace standin {
namespace {

using namespace engine;

WebResponse LoginPage(const Call& call) {
    // Indexed by the number of the role, so the order must be that of Person::Role.
    constexpr std::array kRoles{"student", "teacher", "parent"};
    // Each link repeats the whole query, so the second call still carries the request that the
    // first one made. Within HTML its & must be written as &amp;.
    const std::string here = "?" + ReplaceAll(EncodeForm(call.query), "&", "&amp;");
    const std::string wanted = call.Query("user_type");
    std::string list;
    for (const Person& person : kPeople) {
        if (wanted == (person.role == Person::Role::Student ? "user" : "profile")) continue;
        list += fmt::format("<li><a href=\"{}&amp;user={}\">{} {}</a> ({})\n", here, person.id, person.firstName,
                            person.lastName, kRoles.at(static_cast<std::size_t>(person.role)));
    }
    return Page("Who are you?", fmt::format("<ul>\n{}</ul><a href=\"{}&amp;user=nobody\">Refuse</a>", list, here));
}

}  // namespace

void AccountStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["BackendSettings"]["oauthSettings"] = {{"authorizationEndpoint", origin + "/oauth/authorize"},
                                                      {"tokenEndpoint", origin + "/oauth/token"},
                                                      {"revokeTokenEndpoint", origin + "/oauth/revoke"},
                                                      {"sessionDestructionEndpoint", origin + "/oauth/logout"},
                                                      {"clientId", "game"}};
}

std::optional<WebResponse> AccountStandIn::Answer(const Call& call) {
    const std::optional<std::string> path = call.PathAfter("/oauth/");
    if (!path) return std::nullopt;
    const std::string order = call.method + " " + *path;
    if (order == "GET authorize") return Authorize(call);
    if (order == "GET logout") return Page("You are logged out", "");
    return m_Server.Answer(call, *path);
}

WebResponse AccountStandIn::Authorize(const Call& call) {
    // Checked on both passes, before anybody is asked to choose.
    OAuthServer::RequireCodeRequest(call);
    const std::string user = call.Query("user");
    if (user.empty()) return LoginPage(call);
    // A user who isn't in kPeople is passed on as an empty name, which is how the Refuse link
    // works.
    return m_Server.Redirect(call, std::ranges::count(kPeople, user, &Person::id) > 0 ? user : "");
}

}  // namespace standin
