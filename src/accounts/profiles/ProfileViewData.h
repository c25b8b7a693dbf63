#pragma once

#include <functional>
#include <string>
#include <vector>

#include "backend/users/IGroupService.h"

namespace engine {
class Texture;
}

namespace accounts {

// What the screens show of a profile, or of the user who is logged in. It is a copy: changing it changes no profile.
// Left alone it is empty, not chosen, and takes no input.
struct ProfileViewData {
    // A class, as a badge or a row shows it.
    struct Group {
        Group() = default;
        Group(std::string groupId, std::string groupName, std::string groupCode)
            : id(std::move(groupId)), name(std::move(groupName)), code(std::move(groupCode)) {}
        Group(const backend::GroupInfo& info) : Group(info.id, info.name, info.code) {}

        bool operator==(const Group&) const = default;

        std::string id;
        std::string name;
        // What a student types to join.
        std::string code;
    };

    const std::string& FullName() const { return name; }

    std::string id{};
    std::string name{};
    // A picture of the ProfileAvatarBundle, or none.
    const engine::Texture* avatar = nullptr;
    bool selected = false;
    bool interactable = false;
    std::vector<Group> groups{};
};

}  // namespace accounts

template <>
struct std::hash<accounts::ProfileViewData::Group> {
    std::size_t operator()(const accounts::ProfileViewData::Group& group) const {
        const std::hash<std::string> hash;
        return (hash(group.id) * 31 + hash(group.name)) * 31 + hash(group.code);
    }
};
