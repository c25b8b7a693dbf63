#pragma once

#include <map>
#include <string>
#include <vector>

#include "standin/OAuthServer.h"

namespace standin {

// The family's servers, under "/family/": accounts with a page to log in and one to sign up, anonymous accounts,
// children, what their apps keep of them, remote configuration, milestones, the subtitles of the product's film,
// pictures of the apps, and a relay for what parents write.
// It begins with the parents of People.h, who have no children yet. A user sees only their own.
class FamilyStandIn : public IService {
public:
    using Feedback = std::vector<engine::WebBody::Part>;

    FamilyStandIn(const Setting& setting, Tokens& tokens);

    // The milestones of this run, such as "Chapter 1 of Mira".
    const std::vector<std::string>& Milestones() const { return m_Milestones; }
    // What parents have written in this run, each as the parts of its form.
    const std::vector<Feedback>& Reviews() const { return m_Reviews; }
    // Anonymous accounts that nobody has signed up, and all others.
    int AccountCount(bool anonymous) const;

    // Adds a value to the remote configuration, as JSON.
    void Configure(const std::string& name, std::string value) { m_Configuration[name] = std::move(value); }

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    using Path = std::vector<std::string>;

    struct Account {
        std::string uuid;
        std::string name;
        std::string username;
        std::string countryCode = "NO";
        std::string primaryUsage = "social";
        std::string email;
        ENGINE_FIELDS(uuid, name, username, countryCode, primaryUsage, email)
    };

    struct Avatar {
        std::string emoteId;
        ENGINE_FIELDS(emoteId)
    };

    struct Child {
        std::string id;
        std::string nickname;
        Avatar avatar;
        std::vector<int> birthday;
        ENGINE_FIELDS(id, nickname, avatar, birthday)
    };

    WebResponse Authorize(const Call& call);
    std::string SignUp(const Call& call, const std::string& name);
    WebResponse CreateStubUser(const Call& call);
    WebResponse MigrateStubUser(const Call& call, const std::string& source);
    // What belongs to one account, which must be the caller's.
    WebResponse AnswerAboutUser(const Call& call, const Path& path);
    WebResponse AnswerAboutChildren(const Call& call, const std::string& user);
    WebResponse AnswerAboutChild(const Call& call, const std::string& user, const Path& path);
    WebResponse Configuration(const Call& call) const;
    WebResponse TakeMilestone(const Call& call);
    WebResponse TakeReview(const Call& call);
    static WebResponse AnswerAboutPicture(const std::string& name);
    static std::optional<WebResponse> AnswerAboutFilm(const Call& call, const std::string& file);

    Account AccountOf(const std::string& user) const;
    std::string IdOf(const std::string& idOrName) const;
    std::string FreeName(const std::string& wanted) const;

    const Setting& m_Setting;
    Tokens& m_Tokens;
    OAuthServer m_Server;
    Shelf<Account> m_Accounts;
    Shelf<Child> m_Children;
    Shelf<std::string> m_Documents;
    std::map<std::string, std::string> m_Configuration;
    std::vector<std::string> m_Milestones;
    std::vector<Feedback> m_Reviews;
};

}  // namespace standin
