#pragma once

#include <map>
#include <string>

#include "engine/core/Strings.h"
#include "engine/support/TestBench.h"
#include "engine/web/Web.h"

namespace test {

// A browser with its cookies, as far as the account server needs one.
class PeerBrowser {
public:
    PeerBrowser(TestBench& bench, std::string server) : m_Bench(bench), m_Server(std::move(server)) {}

    // Opens the login page and fills it in. Answers where it leads, which is the program's own address.
    std::string LogIn(const std::string& page, const std::string& user) {
        const std::string login = Browse({.url = page});
        const std::string consent = Submit(login, {{"prompt", "login"}, {"login", user}, {"password", "x"}});
        return Submit(consent, {{"prompt", "consent"}});
    }

    std::string Submit(const std::string& page, const engine::FormFields& form) {
        return Browse({.method = "POST", .url = page, .body = engine::WebBody::Form(form)});
    }

    // Up to the next page, or to another server. It answers that address.
    std::string Browse(engine::WebRequest request) {
        using namespace engine;
        while (request.url.starts_with(m_Server)) {
            std::vector<std::string> jar;
            for (const auto& [name, cookie] : m_Cookies) jar.push_back(cookie);
            request.headers.Add("Cookie", Join(jar, "; "));
            request.redirects = Redirects::Stop;
            const WebResponse answer = m_Bench.Await(Web::Send(request));
            for (const auto& [name, value] : answer.headers) {
                if (EqualsIgnoreCase(name, "set-cookie")) m_Cookies[Split(value, '=')[0]] = Split(value, ';')[0];
            }
            if (!answer.headers.Find("location")) break;
            request = {.url = ResolveUrl(request.url, *answer.headers.Find("location"))};
        }
        return request.url;
    }

private:
    TestBench& m_Bench;
    std::string m_Server;
    std::map<std::string, std::string> m_Cookies;
};

}  // namespace test
