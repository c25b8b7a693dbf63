/*
 * Lets a test watch and disturb the writes of a synchroniser to the cloud. Create and Update both
 * pass through Write, which first waits for a hook the test may have set, then runs the inherited
 * call and notes the status of a refusal before passing it on.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/tasks/Combine.h"
#include "profiles/cloud/CloudStorageSasService.h"
#include "profiles/sync/ICloudStorageServiceWithRefreshableToken.h"

namespace test {

// The real client for signed addresses, as a synchroniser wants it. A test can step in between a look and a write.
class WebCloud : public profiles::CloudStorageSasService, public profiles::ICloudStorageServiceWithRefreshableToken {
public:
    WebCloud(const engine::Secret& token, const std::string& provider)
        : CloudStorageSasService(
              std::make_shared<profiles::SasProviderWithAuthTokenService>(token, provider, profiles::kCloudTimeout),
              std::make_shared<profiles::BlobStorageService>(profiles::kCloudTimeout)) {}
    // Called here because the fields below and the overrides still exist; in a base destructor
    // they would be gone already.
    ~WebCloud() override { End(); }

    engine::Task<> RefreshToken(CancellationToken) override { return engine::CompletedTask(); }
    engine::Task<profiles::UpdateResult> Create(profiles::CreateRequest create, std::string path, Progress progress,
                                                CancellationToken token) override {
        // The lambda copies the request, path and token because it runs after the wait, but it
        // holds this object by pointer, so the object must outlive the task.
        return Write([=, this] { return CloudStorageSasService::Create(create, path, progress, token); });
    }
    engine::Task<profiles::UpdateResult> Update(profiles::UpdateRequest update, std::string path, Progress progress,
                                                CancellationToken token) override {
        return Write([=, this] { return CloudStorageSasService::Update(update, path, progress, token); });
    }

    // The next write waits for it.
    std::function<engine::AnyTask()> beforeNextWrite;
    // The statuses with which writes were refused.
    std::vector<int> refusals;

private:
    engine::Task<profiles::UpdateResult> Write(std::function<engine::Task<profiles::UpdateResult>()> write) {
        // The hook is emptied before it runs, so it serves one write, and a write made inside it
        // does not start it again.
        if (beforeNextWrite) co_await engine::WhenAll({std::exchange(beforeNextWrite, {})()});
        try {
            co_return co_await write();
        } catch (const profiles::CloudStorageBackendException& refusal) {
            refusals.push_back(ToNumber(refusal.StatusCode()));
            throw;
        }
    }
};

}  // namespace test
