#pragma once

#include <string>
#include <vector>

#include "standin/People.h"
#include "standin/Service.h"
#include "standin/Shelf.h"
#include "standin/Tokens.h"

namespace standin {

// The user backend under "/api/v2/", for the people of People.h. It begins with two classes and a family, and
// for teacher-kasimir with three full classes.
// A student may see only their own record, a teacher or a parent those of their groups.
class SchoolStandIn : public IService {
public:
    SchoolStandIn(const Setting& setting, Tokens& tokens);

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;
    // As a school does each autumn.
    void TakeOutOfAllClasses(const std::string& student);

private:
    using Path = std::vector<std::string>;

    struct Group {
        std::string id;
        std::string name;
        std::string code;
        std::string leader;
        std::vector<std::string> students;
        ENGINE_FIELDS(id, name, code, leader, students)

        bool Has(std::string_view student) const;
    };

    WebResponse AnswerAboutProfile(const Call& call, const Person& caller, const Path& path);
    WebResponse AnswerAboutGroups(const Call& call, const Person& caller, const Path& path);
    WebResponse Enrol(const std::string& student, Group group);

    std::vector<Group> GroupsThat(const std::function<bool(const Group&)>& fit) const;
    engine::Json DescribeStudent(const std::string& id) const;
    engine::Json DescribeGroup(const Group& group) const;

    Tokens& m_Tokens;
    // The students' login names, by id.
    Shelf<std::string> m_Identifiers;
    Shelf<Group> m_Groups;
};

// Lets the game's school host use all of these services, and answers its question whether there is a network.
class OnlineSchool : public IService {
public:
    OnlineSchool(const Setting&, Tokens&) {}

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    static constexpr const char* kReachable = "/reachable";
};

}  // namespace standin
