#include "standin/SchoolStandIn.h"

#include <fmt/core.h>

#include <array>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace standin {

using namespace engine;

namespace {

// Any of the bodies that come.
struct Body {
    std::string identifier;
    std::string groupCode;
    std::string profileId;
    ENGINE_SNAKE_CASE_FIELDS(identifier, groupCode, profileId)
};

// The pupils of a teacher with full classes. Some names need more than ASCII, and two are the same.
struct FullClass {
    const char* id;
    const char* name;
    const char* code;
    std::array<const char*, 20> students;
};

constexpr FullClass kFullClasses[] = {
    {"class-finches", "Finches", "FINCH", {"Åse",  "Bastien", "Bo",    "Chloé",  "Dagny", "Eino",  "Fenna",
                                           "Gijs", "Halvard", "Inés",  "Jonna",  "Kaisa", "Lubin", "Maëlle",
                                           "Noé",  "Oskar",   "Pella", "Quirin", "Ronja", "Sölve"}},
    {"class-herons", "Herons", "HERON", {"Aino",   "Baptiste", "Cosima", "Dorthe", "Elif", "Fredrik", "Gaël",
                                         "Hilda",  "Ilmari",   "Jorunn", "Klara",  "Lars", "Mette",   "Nils",
                                         "Océane", "Pekka",    "Rémi",   "Siri",   "Tuva", "Ulrik"}},
    {"class-martens",
     "Martens and other quick climbers",
     "MARTE",
     {"Aksel",  "Bo",     "Célestin", "Dina",  "Emrik", "Florence", "Gro",  "Henrik", "Iben",     "Joakim",
      "Kerttu", "Léonie", "Magnus",   "Nanna", "Orvar", "Paavo",    "Runa", "Sander", "Théodore", "Ylva"}},
};

void RequireFound(bool found) {
    if (!found) throw Refusal{HttpStatusCode::NotFound, "There is no such thing"};
}

void RequireAllowed(bool allowed) {
    if (!allowed) throw Refusal{HttpStatusCode::Forbidden, "That is not for this user"};
}

bool IsStudent(const Person& person) {
    return person.role == Person::Role::Student;
}

}  // namespace

bool SchoolStandIn::Group::Has(std::string_view student) const {
    return std::ranges::find(students, student) != students.end();
}

SchoolStandIn::SchoolStandIn(const Setting& setting, Tokens& tokens)
    : m_Tokens(tokens), m_Identifiers(setting, "students"), m_Groups(setting, "groups") {
    for (const Person& person : kPeople) {
        const std::string id(person.id);
        if (IsStudent(person) && !m_Identifiers.Find(id)) m_Identifiers.Put(id, std::string(person.firstName));
    }
    std::vector<Group> firstGroups{
        {"class-otters", "Otters", "OTTER", "teacher-odile", {"student-mira", "student-tomas"}},
        {"class-wrens", "Wrens", "WREN4", "teacher-odile"},
        {"family-halvering", "Halvering", "HOME7", "parent-noor", {"student-mira"}},
    };
    for (const FullClass& full : kFullClasses) {
        Group& group = firstGroups.emplace_back(Group{full.id, full.name, full.code, "teacher-kasimir"});
        for (const char* name : full.students) {
            const std::string& id =
                group.students.emplace_back(fmt::format("{}-{}", full.id, group.students.size() + 1));
            if (!m_Identifiers.Find(id)) m_Identifiers.Put(id, name);
        }
    }
    for (const Group& group : firstGroups) {
        if (!m_Groups.Find(group.id)) m_Groups.Put(group.id, group);
    }
}

void SchoolStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["BackendSettings"]["host"] = origin;
}

void OnlineSchool::Describe(const std::string& origin, Json& deployment) const {
    deployment["AccountServices"] = {{"loginAccessMode", "TeacherStudent"},
                                     {"profiles", {{"cloudStorageUri", origin}}}};
    deployment["ConnectionChecker"]["endpoint"] = origin + kReachable;
}

std::optional<WebResponse> OnlineSchool::Answer(const Call& call) {
    return call.path == kReachable ? std::optional<WebResponse>(WebResponse{}) : std::nullopt;
}

std::optional<WebResponse> SchoolStandIn::Answer(const Call& call) {
    const std::optional<std::string> rest = call.PathAfter("/api/v2/");
    if (!rest) return std::nullopt;
    const auto caller = std::ranges::find(kPeople, m_Tokens.UserOf(call), &Person::id);
    RequireAllowed(caller != kPeople.end());

    const Path path = Split(*rest, '/');
    if (path[0] == "groups") return AnswerAboutGroups(call, *caller, path);
    if (path[0] == "profiles" && path.size() > 1) return AnswerAboutProfile(call, *caller, path);
    RequireFound(call.method == "GET" && *rest == "users/me");
    RequireAllowed(!IsStudent(*caller));
    return JsonAnswer({{"id", caller->id},
                       {"first_name", caller->firstName},
                       {"last_name", caller->lastName},
                       {"email", caller->email}});
}

WebResponse SchoolStandIn::AnswerAboutProfile(const Call& call, const Person& caller, const Path& path) {
    const std::string id = path[1] == "me" ? std::string(caller.id) : path[1];
    RequireFound(m_Identifiers.Find(id));
    const auto isTheirs = [&](const Group& group) { return group.leader == caller.id && group.Has(id); };
    RequireAllowed(id == caller.id || !GroupsThat(isTheirs).empty());

    if (call.method == "GET" && path.size() == 3 && path[2] == "token") return {.body = m_Tokens.Issue(id).Reveal()};
    RequireFound(path.size() == 2 && (call.method == "GET" || call.method == "PUT"));
    if (call.method == "PUT") m_Identifiers.Put(id, FromJsonText<Body>(call.body).identifier);
    return JsonAnswer(DescribeStudent(id));
}

WebResponse SchoolStandIn::AnswerAboutGroups(const Call& call, const Person& caller, const Path& path) {
    const auto isTheirs = [&](const Group& group) { return group.leader == caller.id || group.Has(caller.id); };
    if (call.method == "GET" && path.size() == 1) {
        Json list = Json::array();
        for (const Group& group : GroupsThat(isTheirs)) list.push_back(DescribeGroup(group));
        return JsonAnswer(list);
    }
    if (call.method == "POST" && path == Path{"groups", "join"}) {
        RequireAllowed(IsStudent(caller));
        const std::string code = FromJsonText<Body>(call.body).groupCode;
        const std::vector<Group> groups = GroupsThat([&](const Group& group) { return group.code == code; });
        RequireFound(!groups.empty());
        return Enrol(std::string(caller.id), groups.front());
    }

    const Group* group = path.size() > 1 ? m_Groups.Find(path[1]) : nullptr;
    RequireFound(group);
    RequireAllowed(group->leader == caller.id);
    if (call.method == "GET" && path.size() == 2) return JsonAnswer(DescribeGroup(*group));
    RequireFound(call.method == "POST" && path.size() == 3 && path[2] == "profiles");
    return Enrol(FromJsonText<Body>(call.body).profileId, *group);
}

WebResponse SchoolStandIn::Enrol(const std::string& student, Group group) {
    RequireFound(m_Identifiers.Find(student));
    if (!group.Has(student)) group.students.push_back(student);
    return JsonAnswer(DescribeGroup(m_Groups.Put(group.id, group)));
}

void SchoolStandIn::TakeOutOfAllClasses(const std::string& student) {
    for (Group& group : GroupsThat([&](const Group& each) { return each.Has(student); })) {
        std::erase(group.students, student);
        m_Groups.Put(group.id, group);
    }
}

std::vector<SchoolStandIn::Group> SchoolStandIn::GroupsThat(const std::function<bool(const Group&)>& fit) const {
    std::vector<Group> groups;
    m_Groups.ForEach("", [&](const std::string&, const Group& group) {
        if (fit(group)) groups.push_back(group);
    });
    return groups;
}

Json SchoolStandIn::DescribeStudent(const std::string& id) const {
    const std::string* identifier = m_Identifiers.Find(id);
    RequireFound(identifier);
    return {{"id", id}, {"identifier", *identifier}};
}

Json SchoolStandIn::DescribeGroup(const Group& group) const {
    Json profiles = Json::array();
    for (const std::string& student : group.students) profiles.push_back(DescribeStudent(student));
    return {{"id", group.id}, {"name", group.name}, {"code", group.code}, {"profiles", profiles}};
}

}  // namespace standin
