/*
 * Checks SpeechDispatcher against a small speech service that runs on a thread of its own behind a
 * Unix socket. The environment variable SPEECHD_ADDRESS leads the speech library to that socket,
 * so it has to be set before the first text is said. The service answers the protocol line by line
 * and notes language, rate and text, which the test waits for in Heard. A second test speaks where
 * no service listens.
 */
#include "engine/os/Speech.h"

#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using testing::ElementsAre;

// Takes the place of the desktop's speech service, and keeps what it is told to say.
class SpeechService {
public:
    explicit SpeechService(const std::filesystem::path& socketFile) {
        sockaddr_un address{.sun_family = AF_UNIX};
        // The address starts as zeros and at most one byte less than its size is copied, so the
        // path stays terminated.
        socketFile.string().copy(address.sun_path, sizeof(address.sun_path) - 1);
        EXPECT_EQ(bind(m_Listener, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
        // Listening comes before the thread starts. A client that connects early waits in the
        // queue and is not turned away.
        listen(m_Listener, 1);
        setenv("SPEECHD_ADDRESS", ("unix_socket:" + socketFile.string()).c_str(), 1);
        m_Thread = std::thread([this] { Serve(); });
    }
    ~SpeechService() {
        // Wakes accept in case no client ever came, or join would wait for good. With a client,
        // Serve ends once that side hangs up.
        shutdown(m_Listener, SHUT_RDWR);
        m_Thread.join();
        close(m_Listener);
        unsetenv("SPEECHD_ADDRESS");
    }

    // Such as "fr 60 Élève", as soon as there are that many.
    std::vector<std::string> Heard(std::size_t count) {
        std::unique_lock lock(m_Mutex);
        // After ten seconds it returns what there is, so a lost text fails the comparison and does
        // not hang the test.
        m_HasHeard.wait_for(lock, std::chrono::seconds(10), [&] { return m_Heard.size() >= count; });
        return m_Heard;
    }

private:
    void Serve() {
        const int client = accept(m_Listener, nullptr, nullptr);
        if (client < 0) return;
        // From here on the stream owns the descriptor, and fclose closes both.
        std::FILE* const in = fdopen(client, "r");
        std::string language, rate, text;
        bool isSpeaking = false;
        char buffer[1000];
        while (std::fgets(buffer, sizeof(buffer), in)) {
            std::string line(buffer, std::strcspn(buffer, "\r\n"));
            std::string answer = "200 OK\r\n";
            const auto follows = [&](std::string_view command, std::string& value) {
                if (line.starts_with(command)) value = line.substr(command.size());
            };
            // A line with a single dot ends the text. It is tested first, since anything else in
            // this state belongs to the text.
            if (isSpeaking && line == ".") {
                isSpeaking = false;
                const std::lock_guard lock(m_Mutex);
                m_Heard.push_back(language + " " + rate + " " + std::exchange(text, {}));
                m_HasHeard.notify_one();
                // An answer of two lines: the dash after the number says that more follows.
                answer = "225-1\r\n225 OK MESSAGE QUEUED\r\n";
            } else if (isSpeaking) {
                text += line;
                // Lines of the text get no answer. One too many would be taken for the answer to
                // the next command.
                continue;
            } else if (line == "speak") {
                isSpeaking = true;
                answer = "230 OK RECEIVING DATA\r\n";
            }
            // The values stay set until the client changes them, as the settings of a connection
            // do.
            follows("SET SELF LANGUAGE ", language);
            follows("SET SELF RATE ", rate);
            // Without the flag, a client that has hung up would end the whole test program with
            // SIGPIPE.
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
        std::fclose(in);
    }

    int m_Listener = socket(AF_UNIX, SOCK_STREAM, 0);
    std::mutex m_Mutex;
    std::condition_variable m_HasHeard;
    std::vector<std::string> m_Heard;
    std::thread m_Thread;
};

TEST(Speech, SaysTheNewestTextInItsLanguageAndAtItsRate) {
    test::TestBench bench;
    SpeechService service(bench.UserFolder() / "speech");
    // Declared after the service and so destroyed before it. That closes the connection, which the
    // service's destructor waits for.
    SpeechDispatcher speech;
    speech.Say({"Élève", "fr-FR", 60});
    EXPECT_THAT(service.Heard(1), ElementsAre("fr 60 Élève"));
    // Gives no rate, so it must be spoken at 0 and not at the 60 of the text before.
    speech.Say({"Oppilas", "fi-FI"});
    EXPECT_THAT(service.Heard(2), ElementsAre("fr 60 Élève", "fi 0 Oppilas"));
}

// The speech library loses a text of its own when it finds no service. Each test runs alone, so only that one goes
// without a search for leaks.
bool losesTexts = false;

TEST(Speech, IsSilentWhereThereIsNoService) {
    losesTexts = true;
    setenv("SPEECHD_ADDRESS", "unix_socket:/nowhere", 1);
    {
        SpeechDispatcher speech;
        speech.Say({"Hello"});
        // Gives the first attempt time to fail, so that the second text comes after the failure.
        // Reaching the end without an exception is the whole test.
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        speech.Say({"Hello?"});
    }
    unsetenv("SPEECHD_ADDRESS");
}

}  // namespace

// The sanitiser asks for this by name.
extern "C" int __lsan_is_turned_off() {
    // The leak check is skipped when this is not zero.
    return losesTexts;
}
