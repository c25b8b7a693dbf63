#include "profiles/cloud/Service.h"

#include <fmt/core.h>

#include "profiles/cloud/CloudStorageUtility.h"

namespace profiles {
namespace {

using namespace engine;

// A path may come escaped already, so only what could not stand in one is touched. Else a "?" or a "#" in a profile's
// id would cut the path short, and all of that child's documents would be one file.
std::string AsPath(std::string_view endpoint) {
    std::string path;
    for (const char each : endpoint) {
        const bool mayStand = std::string_view("/%:@!$&'()*+,;=").find(each) != std::string_view::npos;
        path += mayStand ? std::string(1, each) : EscapeUrl({&each, 1});
    }
    return path;
}

Task<WebResponse> Send(WebRequest request, framework::Progress progress, CancellationToken token) {
    const std::string name = request.Describe();
    try {
        WebResponse response = co_await Web::Send(std::move(request), token, progress);
        if (IsSuccessStatusCode(response.status)) co_return response;
        throw CloudStorageBackendException(response.status,
                                           fmt::format("{}: HTTP {}", name, ToNumber(response.status)));
    } catch (const WebError& failure) {
        if (failure.IsNetworkError()) throw CloudStorageNetworkException(failure.what(), std::current_exception());
        throw CloudStorageUtility::ParseBackendException(failure);
    }
}

}  // namespace

WebRequest Service::BuildRequest(std::string_view endpoint, std::string method) const {
    const std::string base = m_Uri.substr(0, m_Uri.find_last_not_of('/') + 1);
    return {.method = std::move(method),
            .url = fmt::format("{}/{}/{}", base, StorageVersion(), AsPath(endpoint)),
            .headers = GetHeaders(),
            .timeout = m_Timeout};
}

Task<WebResponse> Service::SendRequest(WebRequest request, framework::Progress progress, CancellationToken token) {
    return Send(std::move(request), std::move(progress), std::move(token)).WhileWanted();
}

}  // namespace profiles
