#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Record.h"
#include "standin/Service.h"
#include "standin/Tokens.h"

namespace standin {

// Something that goes wrong on purpose.
struct Fault {
    enum class Kind {
        Status,    // `status` and `body` come in place of the answer.
        Stall,     // Nothing ever comes.
        CutShort,  // The work is done, and the answer breaks off.
        Gone,      // Nobody is there.
    };

    Kind kind = Kind::Status;
    int status = 503;
    std::string body;
    // It strikes the requests that have this in their "PUT http://host/path".
    std::string where;
    // 0 is until the faults are cleared.
    int times = 1;
    ENGINE_FIELDS(kind, status, body, where, times)
};

inline engine::EnumNames<Fault::Kind> NamesOf(Fault::Kind) {
    using enum Fault::Kind;
    return {{Status, "status"}, {Stall, "stall"}, {CutShort, "cut"}, {Gone, "gone"}};
}

// Speaks for the outside services, as one function from a request to its answer; the `Server` puts it on a socket.
// Left alone it has no service and answers 404. Those who can't call it tell it things under "/stand-in/".
//     StandIn world;  world.Add<CloudStandIn>();  bench.Serve(std::ref(world));
class StandIn {
public:
    explicit StandIn(Setting setting = {}) : m_Setting(std::move(setting)), m_Tokens(m_Setting) {}
    StandIn(const StandIn&) = delete;

    Tokens& GetTokens() { return m_Tokens; }
    // Those that are granted from now on.
    void LetTokensLast(int seconds) { m_Setting.tokenSeconds = seconds; }
    // The text of a deployment file that points the game at all services.
    std::string Deployment(const std::string& origin) const;

    template <class Service, class... Arguments>
    Service& Add(Arguments... arguments) {
        m_Services.push_back(std::make_unique<Service>(m_Setting, m_Tokens, std::move(arguments)...));
        return static_cast<Service&>(*m_Services.back());
    }
    // Of several that fit a request, the oldest strikes.
    void Spoil(Fault fault) { m_Faults.push_back(std::move(fault)); }
    void ClearFaults() { m_Faults.clear(); }

    // A fault of the network is thrown as the WebError that a client would see.
    WebResponse operator()(const engine::WebRequest& request);

private:
    std::optional<Fault> TakeFault(const std::string& request);
    WebResponse Answer(const engine::WebRequest& request);
    WebResponse Obey(const Call& call);

    Setting m_Setting;
    Tokens m_Tokens;
    std::vector<std::unique_ptr<IService>> m_Services;
    std::vector<Fault> m_Faults;
};

}  // namespace standin
