#pragma once

#include <string>
#include <utility>

#include "engine/tasks/Owner.h"
#include "engine/web/Web.h"
#include "profiles/cloud/ICloudStorageService.h"

namespace profiles {

// Whole seconds that the hosts allow a request to the cloud.
inline constexpr int kCloudTimeout = 20;

// What the clients of the cloud's own services share: where a request goes, and what its failure is called.
// Each call builds its own request, so calls may overlap. Those that are open end with the client.
class Service : public engine::Owner {
public:
    virtual ~Service() = default;

    // "v2/storage"
    virtual std::string StorageVersion() const = 0;
    // Asked for each request, so that a refreshed token is used at once.
    virtual engine::WebHeaders GetHeaders() const = 0;

    engine::WebRequest BuildRequest(std::string_view endpoint, std::string method) const;
    // Anything but a whole answer with a status of success is a CloudStorageBackendException, and no answer a
    // CloudStorageNetworkException. It is aborted when nobody holds or awaits it any more.
    [[nodiscard]] static engine::Task<engine::WebResponse> SendRequest(engine::WebRequest request,
                                                                       framework::Progress progress,
                                                                       engine::CancellationToken token);

protected:
    Service(std::string uri, int timeout) : m_Uri(std::move(uri)), m_Timeout(timeout) {}

private:
    std::string m_Uri;
    int m_Timeout;
};

}  // namespace profiles
