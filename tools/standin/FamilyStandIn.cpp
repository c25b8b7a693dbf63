#include "standin/FamilyStandIn.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "standin/People.h"

namespace standin {
namespace {

using namespace engine;

constexpr std::string_view kAnonymous = "stub_user_";

void RequireFound(bool found) {
    if (!found) throw Refusal{HttpStatusCode::NotFound, R"({"error":"There is no such thing","errorCode":7})"};
}

void RequireAllowed(bool allowed) {
    if (!allowed) throw Refusal{HttpStatusCode::Forbidden, R"({"error":"That is not for this user","errorCode":3})"};
}

std::string Link(const Call& call, std::string_view user, std::string_view words) {
    const std::string here = ReplaceAll(EncodeForm(call.query), "&", "&amp;");
    return fmt::format("<li><a href=\"?{}&amp;user={}\">{}</a>\n", here, user, words);
}

// What only a server has: a season with snow and music, and the subtitles of the product's film.
std::filesystem::path OwnFiles() {
    return Resources::Root().parent_path() / "tools/standin";
}

std::string ReadOwnFile(const std::string& folder, const std::string& name) {
    const std::filesystem::path file = OwnFiles() / folder / name;
    RequireFound(Files::IsSafeNamePart(name) && std::filesystem::is_regular_file(file));
    return Files::Read(file);
}

struct MilestoneEvent {
    std::string event_type;
    std::string user_id;
    std::map<std::string, std::string> event_properties;
    ENGINE_FIELDS(event_type, user_id, event_properties)
};

// The program writes this one body with single quotes.
struct StubRequest {
    std::string password;
    std::string primary_usage;
    std::string primary_usage_type;
    ENGINE_FIELDS(password, primary_usage, primary_usage_type)
};

}  // namespace

FamilyStandIn::FamilyStandIn(const Setting& setting, Tokens& tokens)
    : m_Setting(setting),
      m_Tokens(tokens),
      m_Server(setting, tokens, "family/sessions"),
      m_Accounts(setting, "family/accounts"),
      m_Children(setting, "family/children"),
      m_Documents(setting, "family/documents") {
    for (const Person& person : kPeople) {
        const std::string id(person.id);
        if (person.role != Person::Role::Parent || m_Accounts.Find(id)) continue;
        m_Accounts.Put(id, {.uuid = id,
                            .name = fmt::format("{} {}", person.firstName, person.lastName),
                            .username = ToLower(person.firstName),
                            .email = std::string(person.email)});
    }
}

int FamilyStandIn::AccountCount(bool anonymous) const {
    int count = 0;
    m_Accounts.ForEach("", [&](const std::string&, const Account& account) {
        count += account.username.starts_with(kAnonymous) == anonymous;
    });
    return count;
}

void FamilyStandIn::Describe(const std::string& origin, Json& deployment) const {
    const std::string family = origin + "/family/";
    deployment["TovariFamilyProductSettings"]["backendSettings"] = {
        {"backendEnvironment", 0},
        {"loginEndPoint", family + "oauth/authorize?page=login"},
        {"signupEndPoint", family + "oauth/authorize?page=signup"},
        {"userDataEndPoint", family + "users"},
        {"authenticateEndPoint", family + "authenticate"},
        {"splitToolEndPoint", family + "configuration"},
        {"splitToolEndpoints", {{{"env", 1}, {"endpoint", family + "configuration"}}}},
        {"tovariEventEndPoint", family + "events"},
        {"deleteAccountEndpoint", family + "delete-account"},
        {"usernameAvailableEndPoint", family + "username-available"},
        {"familyServiceRoute", family + "users"},
        {"cdnEndpoint", family + "pictures/"},
        {"feedbackRelayEndpoint", family + "relay"},
        {"oauthSettings",
         {{"authorizationEndpoint", family + "oauth/authorize"},
          {"tokenEndpoint", family + "oauth/token"},
          {"revokeTokenEndpoint", family + "oauth/revoke"},
          {"sessionDestructionEndpoint", family + "oauth/logout"}}}};
    // The hub has a reporter of its own, whose reports go where the game's go.
    deployment["TovariFamilyProductSettings"]["diagnosticsReporterSettings"]["endPoint"] = origin + "/diagnostics";
    deployment["ProductVideoSettings"]["httpLiveStreamingLink"] = family + "film/link";
    deployment["ProfileSystemInstaller"] = {{"syncMode", 0}, {"cloudStorageProduction", origin}};
}

std::optional<WebResponse> FamilyStandIn::Answer(const Call& call) {
    const std::optional<std::string> rest = call.PathAfter("/family/");
    if (!rest) return std::nullopt;
    const Path path = Split(*rest, '/');
    const std::string order = call.method + " " + *rest;
    if (order == "GET oauth/authorize") return Authorize(call);
    if (order == "GET oauth/logout") return Page("You are logged out", "");
    if (path[0] == "oauth") return m_Server.Answer(call, rest->substr(path[0].size() + 1));
    if (path[0] == "film") return AnswerAboutFilm(call, path.back());
    if (order == "GET configuration") return Configuration(call);
    if (order == "GET delete-account") return Page("Your account is deleted", "It isn't: this is only a stand-in.");
    if (order == "POST events") return TakeMilestone(call);
    if (order == "POST relay/review") return TakeReview(call);
    if (path[0] == "season") return WebResponse{.body = ReadOwnFile("season", path.back())};
    if (path[0] == "pictures") return AnswerAboutPicture(path.back());
    if (order == "POST users/stub") return CreateStubUser(call);
    if (order == "GET username-available") {
        const std::string wanted = call.headers.Find("x-tovari-user-identifier").value_or("");
        return JsonAnswer({{"isUsernameAvailable", FreeName(wanted) == wanted}});
    }
    if (order == "GET authenticate") {
        const Account account = AccountOf(m_Tokens.UserOf(call));
        return JsonAnswer({{"access_token", ""}, {"expires", 0}, {"user", WriteJson(account)}});
    }
    if (path[0] != "users" || path.size() < 3) return std::nullopt;
    if (path.size() == 4 && path[1] == "stub" && path[3] == "migrate") return MigrateStubUser(call, path[2]);
    return AnswerAboutUser(call, path);
}

// --- Accounts

// A script adds "&user=" and an id or a name to the login page's address, or a new name to that of the page for signing
// up.
WebResponse FamilyStandIn::Authorize(const Call& call) {
    OAuthServer::RequireCodeRequest(call);
    const bool isSignUp = call.Query("page") == "signup";
    const std::string user = call.Query("user");
    if (!user.empty() && isSignUp) return m_Server.Redirect(call, SignUp(call, user));
    if (!user.empty()) return m_Server.Redirect(call, IdOf(user));

    std::string list;
    if (isSignUp) {
        for (const char* name : {"Solveig", "Anselm", "Ilse"}) list += Link(call, FreeName(name), FreeName(name));
        return Page("What are you called?", "<ul>\n" + list + "</ul>");
    }
    m_Accounts.ForEach("", [&](const std::string& id, const Account& account) {
        if (!account.username.starts_with(kAnonymous)) list += Link(call, id, account.name);
    });
    return Page("Who are you?", "<ul>\n" + list + Link(call, "nobody", "Refuse") + "</ul>");
}

// An anonymous account that the page was told of becomes a full one, and keeps its id and its children. Whoever does
// that again, after a login that broke off, just logs in.
std::string FamilyStandIn::SignUp(const Call& call, const std::string& name) {
    Account account{.uuid = Crypto::NewGuid()};
    if (const std::string stub = call.Query("stubUserId"); !stub.empty()) {
        RequireAllowed(m_Tokens.Find(Secret(call.Query("stubUserToken"))) == stub);
        account = AccountOf(stub);
        // They come again when the program has not heard how the first time went.
        if (!account.username.starts_with(kAnonymous)) return stub;
    }
    account.name = name;
    account.username = FreeName(ToLower(name));
    account.email = account.username + "@home.invalid";
    return m_Accounts.Put(account.uuid, account).uuid;
}

WebResponse FamilyStandIn::CreateStubUser(const Call& call) {
    constexpr std::size_t kPasswordLength = 12;
    OAuthServer::RequireCodeRequest(call);
    const auto wanted = FromJsonText<StubRequest>(ReplaceAll(call.body, "'", "\""));
    if (wanted.password.size() != kPasswordLength || wanted.primary_usage_type != "FAMILY") {
        throw FormatError("This is no request for an anonymous account");
    }
    const std::string id = Crypto::NewGuid();
    const Account account{.uuid = id, .username = std::string(kAnonymous) + id.substr(0, id.find('-'))};
    return JsonAnswer({{"access_token", m_Server.MakeCode(call, id)},
                       {"expires", 0},
                       {"user", WriteJson(m_Accounts.Put(id, account))}});
}

WebResponse FamilyStandIn::MigrateStubUser(const Call& call, const std::string& source) {
    RequireAllowed(m_Tokens.UserOf(call) == source);
    const std::string destination = AccountOf(call.Query("destUserId")).uuid;
    std::vector<Child> children;
    m_Children.ForEach(source + "/", [&](const std::string&, const Child& child) { children.push_back(child); });
    for (const Child& child : children) {
        m_Children.Put(destination + "/" + child.id, child);
        m_Children.Remove(source + "/" + child.id);
    }
    return {.status = HttpStatusCode::NoContent};
}

FamilyStandIn::Account FamilyStandIn::AccountOf(const std::string& user) const {
    const Account* const account = m_Accounts.Find(user);
    RequireFound(account);
    return *account;
}

// Empty for a stranger.
std::string FamilyStandIn::IdOf(const std::string& idOrName) const {
    std::string found = m_Accounts.Find(idOrName) ? idOrName : "";
    m_Accounts.ForEach("", [&](const std::string& id, const Account& account) {
        if (account.name == idOrName) found = id;
    });
    return found;
}

// With a number behind it, if somebody is called that already.
std::string FamilyStandIn::FreeName(const std::string& wanted) const {
    const auto isTaken = [&](const std::string& name) {
        bool found = false;
        m_Accounts.ForEach(
            "", [&](const std::string&, const Account& account) { found |= EqualsIgnoreCase(account.username, name); });
        return found;
    };
    std::string name = wanted;
    for (int number = 2; isTaken(name); ++number) name = wanted + std::to_string(number);
    return name;
}

// --- What belongs to an account

WebResponse FamilyStandIn::AnswerAboutUser(const Call& call, const Path& path) {
    const std::string& user = path[1];
    RequireAllowed(m_Tokens.UserOf(call) == user);
    if (path[2] == "data" && path.size() == 3) return JsonAnswer({{"user", WriteJson(AccountOf(user))}});
    RequireFound(path[2] == "family");
    return path.size() == 3 ? AnswerAboutChildren(call, user) : AnswerAboutChild(call, user, path);
}

WebResponse FamilyStandIn::AnswerAboutChildren(const Call& call, const std::string& user) {
    if (call.method == "POST") {
        auto child = FromJsonText<Child>(call.body);
        child.id = Crypto::NewGuid();
        return JsonAnswer(WriteJson(m_Children.Put(user + "/" + child.id, child)));
    }
    Json profiles = Json::array();
    m_Children.ForEach(user + "/",
                       [&](const std::string&, const Child& child) { profiles.push_back(WriteJson(child)); });
    return JsonAnswer({{"profiles", profiles}});
}

WebResponse FamilyStandIn::AnswerAboutChild(const Call& call, const std::string& user, const Path& path) {
    const std::string name = user + "/" + path[3];
    const Child* const child = m_Children.Find(name);
    RequireFound(child);
    if (path.size() == 4) {
        if (call.method == "GET") return JsonAnswer(WriteJson(*child));
        if (call.method == "DELETE") {
            m_Children.Remove(name);
            return {.status = HttpStatusCode::NoContent};
        }
        // What the body lacks stays as it was.
        Child changed = *child;
        ReadJson(ParseJson(call.body), changed);
        return JsonAnswer(WriteJson(m_Children.Put(name, changed)));
    }
    if (path[4] == "report" && call.method == "POST") return JsonAnswer({{"lastUpdated", call.body.size()}});
    RequireFound(path[4] == "storage" && path.size() > 5);
    const std::string document = name + "/" + path[5];
    if (call.method == "PUT") return {.body = m_Documents.Put(document, ParseJson(call.body).dump())};
    const std::string* const kept = m_Documents.Find(document);
    RequireFound(kept);
    return {.body = *kept};
}

// --- For everybody

WebResponse FamilyStandIn::Configuration(const Call& call) const {
    const std::string season = call.origin + "/family/season/";
    Json content = {{"mobile.kids.launchpad_seasonality",
                     {{"ID", "winter"},
                      {"background_animation", season + "Snow.json"},
                      {"sky_layer_top_color", "#7cc5e4"},
                      {"sky_layer_bottom_color", "#fbeed0"},
                      {"sea_layer_color", "#c4dcff"},
                      {"audio_file", season + "Season.mp3"}}}};
    for (const auto& [name, value] : m_Configuration) content[name] = ParseJson(value);
    return JsonAnswer({{"result", {{"message", "OK"}, {"code", 200}}}, {"Content", content}});
}

WebResponse FamilyStandIn::TakeMilestone(const Call& call) {
    const std::string user = m_Tokens.UserOf(call);
    auto event = FromJsonText<MilestoneEvent>(call.body);
    RequireAllowed(event.user_id == user);
    m_Milestones.push_back(event.event_properties["milestone_name"] + " of " + event.event_properties["player_name"]);
    return {.status = HttpStatusCode::Created};
}

WebResponse FamilyStandIn::TakeReview(const Call& call) {
    m_Reviews.push_back(ReadMultipart(call.body));
    return {.body = "ok"};
}

// Those that come with the game.
WebResponse FamilyStandIn::AnswerAboutPicture(const std::string& name) {
    const std::filesystem::path file(name);
    const auto picture = Resources::Find("Hub/Screenshots/" + file.stem().string(), {file.extension().string()});
    RequireFound(picture.has_value());
    return {.headers = {{"Content-Type", "image/svg+xml"}}, .body = Files::Read(*picture)};
}

// As a video service does it: a link, behind which there is a list of lists.
std::optional<WebResponse> FamilyStandIn::AnswerAboutFilm(const Call& call, const std::string& file) {
    const std::string film = call.origin + "/family/film/";
    if (file == "link")
        return WebResponse{.status = HttpStatusCode::Found, .headers = {{"Location", film + "all.m3u8"}}};
    if (file == "all.m3u8") {
        std::string list = "#EXTM3U\n";
        for (const auto& subtitles : std::filesystem::directory_iterator(OwnFiles() / "film")) {
            list += fmt::format(
                "#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"subs\",NAME=\"{0}\",LANGUAGE=\"{0}\","
                "URI=\"{1}subs/{0}/index.m3u8\"\n",
                subtitles.path().stem().string(), film);
        }
        return WebResponse{.body = list};
    }
    if (file == "index.m3u8") {
        const std::string language = Split(call.path, '/').at(4);
        return WebResponse{.body = "#EXTM3U\n#EXTINF:9,\n../../texttrack/" + language + ".vtt\n"};
    }
    if (!file.ends_with(".vtt")) return std::nullopt;
    return WebResponse{.body = ReadOwnFile("film", file)};
}

}  // namespace standin
