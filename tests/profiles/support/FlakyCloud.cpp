/*
 * Passes requests to a store in memory, and delays, loses or refuses them on the way. Carry logs
 * the name of a read, peek, create or update and hands the request to Travel, which spends one
 * mishap on it. RefreshToken is logged but meets no mishap.
 */
#include "profiles/support/FlakyCloud.h"

#include "engine/core/Strings.h"
#include "engine/tasks/Waits.h"
#include "profiles/sync/AsyncTaskExtensions.h"

namespace test {

using namespace engine;
using namespace profiles;

FlakyCloud::FlakyCloud(ICloudStorageStub& files) : m_Store(Secret("family"), m_Network, files) {}

std::string FlakyCloud::TakeCalls() {
    return Join(std::exchange(m_Calls, {}), " ");
}

template <class Result>
Task<Result> FlakyCloud::Carry(std::string name, std::function<Task<Result>()> request) {
    m_Calls.push_back(name);
    const Task<Result> journey = Travel(std::move(request));
    // Its sender may be gone when it fails, and that is nothing for the log.
    WrapResultOrException(journey);
    return journey;
}

// The request is taken by value, so the coroutine owns it across its waits.
template <class Result>
Task<Result> FlakyCloud::Travel(std::function<Task<Result>()> request) {
    // A mishap is taken before the first wait, so overlapping requests never share one.
    if (m_Planned.empty()) m_Planned.push_back(chance());
    const Mishap mishap = m_Planned.front();
    m_Planned.pop_front();

    co_await DelayFrames(mishap.framesThere);
    if (mishap.status == Mishap::kRequestLost) throw CloudStorageNetworkException("The request is lost");
    // A planned status goes before the expired token: 503 is thrown as 503, not 401. Either way
    // the store is not asked.
    if (mishap.status > 0 || tokenExpired) {
        const auto status = mishap.status > 0 ? HttpStatusCode(mishap.status) : HttpStatusCode::Unauthorized;
        throw CloudStorageBackendException(status, ToString(status));
    }
    // The store has finished before the answer can be lost, so a create with kAnswerLost still
    // leaves its file. If the store itself throws, framesBack is skipped.
    const Result result = co_await request();
    co_await DelayFrames(mishap.framesBack);
    if (mishap.status == Mishap::kAnswerLost) throw CloudStorageNetworkException("The answer is lost");
    co_return result;
}

Task<MetadataResult> FlakyCloud::GetMetadata(std::string path, Progress, CancellationToken) {
    return Carry<MetadataResult>("peek", [=, this] { return m_Store.GetMetadata(path, {}, {}); });
}

Task<UpdateResult> FlakyCloud::Create(CreateRequest create, std::string path, Progress, CancellationToken) {
    // Noted before the journey, so it also shows an upload that was lost or refused.
    uploaded = create.Metadata.value();
    return Carry<UpdateResult>("create", [=, this] { return m_Store.Create(create, path, {}, {}); });
}

Task<ReadResult> FlakyCloud::Read(std::string path, Progress, CancellationToken) {
    return Carry<ReadResult>("read", [=, this] { return m_Store.Read(path, {}, {}); });
}

Task<UpdateResult> FlakyCloud::Update(UpdateRequest update, std::string path, Progress, CancellationToken) {
    uploaded = update.Metadata.value();
    return Carry<UpdateResult>("update", [=, this] { return m_Store.Update(update, path, {}, {}); });
}

Task<> FlakyCloud::RefreshToken(CancellationToken token) {
    m_Calls.push_back("refresh");
    // A failed refresh leaves tokenExpired as it was. Travel reads that flag after framesThere, so
    // a successful refresh also helps requests still on their way out.
    if (!refreshFailure.empty()) return FailedTask(Error(refreshFailure));
    tokenExpired = false;
    return m_Store.RefreshToken(token);
}

// Throws from the call itself, not through a task.
Task<> FlakyCloud::Delete(std::string, std::string, Progress, CancellationToken) {
    throw InvalidOperationError("A synchroniser deletes a cloud copy");
}

Task<MetadataListResult> FlakyCloud::GetMetadataList(Progress, CancellationToken) {
    throw InvalidOperationError("A synchroniser lists the cloud");
}

}  // namespace test
