#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Secret.h"
#include "profiles/cloud/Metadata.h"

namespace profiles {

// The files of all users of a cloud that lives in memory. Two users may each have a file of the same path.
class ICloudStorageStub {
public:
    struct Resource : MetadataHolder {
        // Of its owner.
        engine::Secret authToken;
        std::string path;
        std::string data;
        std::string identifier;
    };
    using ResourcePtr = std::shared_ptr<Resource>;
    using Resources = std::vector<ResourcePtr>;

    virtual ~ICloudStorageStub() = default;

    virtual void Add(ResourcePtr resource) = 0;
    virtual void Remove(const ResourcePtr& resource) = 0;
    virtual bool Contains(std::string_view path, const engine::Secret& authToken) const = 0;
    virtual Resources GetResources(const engine::Secret& authToken) const = 0;
    // The oldest of that path, whoever owns it; or none.
    virtual ResourcePtr Get(std::string_view path) const = 0;
    virtual ResourcePtr Get(std::string_view path, const engine::Secret& authToken) const = 0;
    // Oldest first.
    virtual Resources::const_iterator begin() const = 0;
    virtual Resources::const_iterator end() const = 0;
};

// It starts empty and writes nothing to the disk.
class CloudStorageStub : public ICloudStorageStub {
public:
    void Add(ResourcePtr resource) override { m_Resources.push_back(std::move(resource)); }
    void Remove(const ResourcePtr& resource) override;
    bool Contains(std::string_view path, const engine::Secret& authToken) const override;
    Resources GetResources(const engine::Secret& authToken) const override;
    ResourcePtr Get(std::string_view path) const override;
    ResourcePtr Get(std::string_view path, const engine::Secret& authToken) const override;
    Resources::const_iterator begin() const override { return m_Resources.begin(); }
    Resources::const_iterator end() const override { return m_Resources.end(); }

private:
    Resources m_Resources;
};

// The store as a member of a settings record, which needs no wrapper.
using CloudStorageScriptableStub = CloudStorageStub;

}  // namespace profiles
