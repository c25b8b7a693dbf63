#pragma once

#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "profiles/model/ProfileMetadata.h"

namespace profiles {

class IProfile;
using ProfilePtr = std::shared_ptr<IProfile>;

// How a change of a profile's own data reaches its synchronisers, whether or not a manager lists it.
class IInternalProfile {
public:
    virtual ~IInternalProfile() = default;

    virtual engine::Event<IProfile&>& onInternalUpdate() = 0;
    virtual void InternalUpdate() = 0;
};

// One child who plays. The id names the child's save file; two profiles are equal when their ids are.
// Changing it tells nobody: the caller reports the change, as a rule with `SynchronizedUpdate`.
class IProfile : public IInternalProfile {
public:
    virtual const std::string& Id() const = 0;
    virtual const std::string& Nickname() const = 0;
    virtual const ProfileMetadataList& Metadata() const = 0;
    bool operator==(const IProfile& other) const { return Id() == other.Id(); }
    std::string ToString() const { return "Profile(" + Id() + ", " + Nickname() + ")"; }

    // The first entry of that type, or none.
    template <class Entry>
    std::shared_ptr<Entry> Get() const {
        for (const auto& entry : Metadata()) {
            if (auto found = std::dynamic_pointer_cast<Entry>(entry)) return found;
        }
        return nullptr;
    }

    virtual void SetNickname(std::string nickname) = 0;
    virtual ProfileMetadataList& Metadata() = 0;

    template <class Entry>
    std::shared_ptr<Entry> GetOrCreate() {
        auto entry = Get<Entry>();
        if (!entry) Metadata().push_back(entry = std::make_shared<Entry>());
        return entry;
    }
};

// Left alone, it is the one nameless player of a game that runs without a host.
// A copy has a list of its own with the same entries in it, and no listeners.
class Profile : public IProfile {
public:
    static constexpr std::string_view DefaultId = "auto";
    static constexpr std::string_view DefaultNickName = "";

    Profile() = default;
    Profile(std::string id, std::string nickname, ProfileMetadataList metadata = {})
        : m_Id(std::move(id)), m_Nickname(std::move(nickname)), m_Data(std::move(metadata)) {}
    Profile(const Profile& other) : Profile(other.m_Id, other.m_Nickname, other.m_Data) {}
    Profile& operator=(const Profile& other);

    const std::string& Id() const override { return m_Id; }
    const std::string& Nickname() const override { return m_Nickname; }
    const ProfileMetadataList& Metadata() const override { return m_Data; }
    engine::Event<IProfile&>& onInternalUpdate() override { return m_OnInternalUpdate; }

    // Only before it has a session or a synchroniser: those are found by its id.
    void SetId(std::string id) { m_Id = std::move(id); }
    void SetNickname(std::string nickname) override { m_Nickname = std::move(nickname); }
    ProfileMetadataList& Metadata() override { return m_Data; }
    void InternalUpdate() override { m_OnInternalUpdate(*this); }

    void Fields(engine::FieldList& field);

private:
    std::string m_Id{DefaultId};
    std::string m_Nickname{DefaultNickName};
    ProfileMetadataList m_Data;
    engine::Event<IProfile&> m_OnInternalUpdate;
};

// A refusal that concerns one profile. It takes the place of "{0}" in the message.
class ProfileException : public engine::Error {
public:
    ProfileException(const IProfile& profile, std::string_view message,
                     std::source_location origin = std::source_location::current());
};

}  // namespace profiles
