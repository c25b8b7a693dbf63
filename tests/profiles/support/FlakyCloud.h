#pragma once

#include <chrono>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "profiles/sync/CloudStorageServiceStubWithRefresh.h"

namespace test {

// What befalls one request. Left alone it is answered in the next frame.
struct Mishap {
    static constexpr int kRequestLost = -1;
    // The store does the work, and the device never hears of it.
    static constexpr int kAnswerLost = -2;

    // One of those, or a status in place of the store's answer.
    int status = 0;
    int framesThere = 0;
    int framesBack = 0;
};

// One device's line to a cloud in memory. Like a real one it takes no request back: cancelling is ignored.
class FlakyCloud : public profiles::ICloudStorageServiceWithRefreshableToken, public engine::Owner {
public:
    explicit FlakyCloud(profiles::ICloudStorageStub& files);
    ~FlakyCloud() override { End(); }

    // Since the last call: "peek create read update refresh".
    std::string TakeCalls();
    // The store's clock, compared with the device's.
    void SetClockAhead(std::chrono::seconds offset) { m_Store.NowDateTimeOffset = offset; }
    // Befall the next requests, one each.
    void Plan(const std::vector<Mishap>& mishaps) { m_Planned.assign(mishaps.begin(), mishaps.end()); }

    engine::Task<profiles::MetadataResult> GetMetadata(std::string path, Progress, CancellationToken) override;
    engine::Task<profiles::UpdateResult> Create(profiles::CreateRequest create, std::string path, Progress,
                                                CancellationToken) override;
    engine::Task<profiles::ReadResult> Read(std::string path, Progress, CancellationToken) override;
    engine::Task<profiles::UpdateResult> Update(profiles::UpdateRequest update, std::string path, Progress,
                                                CancellationToken) override;
    engine::Task<> RefreshToken(CancellationToken) override;
    // No synchroniser may ask for these.
    engine::Task<> Delete(std::string, std::string, Progress, CancellationToken) override;
    engine::Task<profiles::MetadataListResult> GetMetadataList(Progress, CancellationToken) override;

    // Asked when nothing is planned.
    std::function<Mishap()> chance = [] { return Mishap(); };
    // Every request is answered 401 until the next refresh.
    bool tokenExpired = false;
    // The message with which refreshes fail, if any.
    std::string refreshFailure;
    // Of the last create or update.
    profiles::MetadataMap uploaded;

private:
    template <class Result>
    engine::Task<Result> Carry(std::string name, std::function<engine::Task<Result>()> request);
    template <class Result>
    engine::Task<Result> Travel(std::function<engine::Task<Result>()> request);

    profiles::NetworkStub m_Network{0};
    profiles::CloudStorageServiceStubWithRefresh m_Store;
    std::deque<Mishap> m_Planned;
    std::vector<std::string> m_Calls;
};

}  // namespace test
