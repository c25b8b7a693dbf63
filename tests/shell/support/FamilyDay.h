#pragma once

#include "shell/support/HostDay.h"
#include "standin/FamilyStandIn.h"

namespace test {

// A day of a family, whose parent signs up and logs in under that name. If there is another parent, they take turns.
// The browser comes back with a link. The publisher's servers may come only after some starts.
class FamilyDay : public HostDay {
public:
    explicit FamilyDay(std::string parent = "Solveig", std::string settings = "{}", std::string otherParent = "",
                       int startsWithoutServers = 0);

    // The parent also passes the gates.
    bool Act(const std::vector<std::string>& wishes) override;

    standin::FamilyStandIn& family;

private:
    void Adapt(engine::Json& deployment) override;
    void ComeBackFromBrowser(const std::string& redirect) override;

    std::string m_OtherParent;
    int m_StartsWithoutServers;
};

}  // namespace test
