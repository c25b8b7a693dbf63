#include "engine/support/FunctionTransport.h"

namespace test {

using namespace engine;

class FunctionTransport::Transfer : public IWebTransfer {
public:
    Transfer(std::list<Transfer*>& unsent, const WebRequest& request)
        : m_Unsent(unsent), m_Place(unsent.insert(unsent.end(), this)), m_Request(request) {}
    ~Transfer() override { LeaveQueue(); }

    bool IsDone() const override { return m_Response || m_Failure; }
    float Progress() const override { return 0; }
    WebResponse TakeResponse() override {
        if (m_Failure) std::rethrow_exception(m_Failure);
        if (m_Response->body.size() > kLongestBody) {
            throw WebError::Of(WebError::Kind::Data, m_Request, "the answer is too long", *m_Response);
        }
        return std::move(*m_Response);
    }

    void SendTo(const WebServer& server) {
        LeaveQueue();
        try {
            m_Response = server(m_Request);
        } catch (const WebError& error) {
            if (error.GetKind() != WebError::Kind::Timeout) m_Failure = std::current_exception();
        }
    }

private:
    void LeaveQueue() {
        if (m_Place != m_Unsent.end()) m_Unsent.erase(std::exchange(m_Place, m_Unsent.end()));
    }

    std::list<Transfer*>& m_Unsent;
    std::list<Transfer*>::iterator m_Place;
    const WebRequest& m_Request;
    std::optional<WebResponse> m_Response;
    std::exception_ptr m_Failure;
};

std::unique_ptr<IWebTransfer> FunctionTransport::Start(const WebRequest& request) {
    return std::make_unique<Transfer>(m_Unsent, request);
}

void FunctionTransport::Poll() {
    while (!m_Unsent.empty()) m_Unsent.front()->SendTo(m_Server);
}

}  // namespace test
