#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace profiles {

// One child who plays. The id names the child's save file; two profiles are equal when their ids are.
class IProfile {
public:
    virtual ~IProfile() = default;

    virtual const std::string& Id() const = 0;
    virtual const std::string& Nickname() const = 0;
    virtual void SetNickname(std::string nickname) = 0;

    bool operator==(const IProfile& other) const { return Id() == other.Id(); }
};

// Left alone, it is the one nameless player of a game that runs without a host.
class Profile : public IProfile {
public:
    static constexpr std::string_view DefaultId = "auto";

    Profile() = default;
    Profile(std::string id, std::string nickname) : m_Id(std::move(id)), m_Nickname(std::move(nickname)) {}

    const std::string& Id() const override { return m_Id; }
    const std::string& Nickname() const override { return m_Nickname; }
    void SetNickname(std::string nickname) override { m_Nickname = std::move(nickname); }

private:
    std::string m_Id{DefaultId};
    std::string m_Nickname;
};

}  // namespace profiles
