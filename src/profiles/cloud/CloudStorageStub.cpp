#include "profiles/cloud/CloudStorageStub.h"

namespace profiles {

void CloudStorageStub::Remove(const ResourcePtr& resource) {
    const auto found = std::ranges::find(m_Resources, resource);
    if (found != m_Resources.end()) m_Resources.erase(found);
}

bool CloudStorageStub::Contains(std::string_view path, const engine::Secret& authToken) const {
    return Get(path, authToken) != nullptr;
}

CloudStorageStub::Resources CloudStorageStub::GetResources(const engine::Secret& authToken) const {
    Resources owned = m_Resources;
    std::erase_if(owned, [&](const ResourcePtr& each) { return each->authToken != authToken; });
    return owned;
}

CloudStorageStub::ResourcePtr CloudStorageStub::Get(std::string_view path) const {
    const auto found = std::ranges::find(m_Resources, path, &Resource::path);
    return found == m_Resources.end() ? nullptr : *found;
}

CloudStorageStub::ResourcePtr CloudStorageStub::Get(std::string_view path, const engine::Secret& authToken) const {
    const auto found = std::ranges::find_if(
        m_Resources, [&](const ResourcePtr& each) { return each->path == path && each->authToken == authToken; });
    return found == m_Resources.end() ? nullptr : *found;
}

}  // namespace profiles
