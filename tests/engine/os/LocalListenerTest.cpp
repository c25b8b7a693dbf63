#include "engine/os/LocalListener.h"

#include <gmock/gmock.h>

#include "engine/support/LoopbackClient.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using test::LoopbackClient;

const LocalListener::Framing kLines{.ending = "\r\n", .longest = 8};

std::string Heard(LocalListener& listener) {
    for (int poll = 0; poll < 20; ++poll) {
        if (const auto message = listener.Poll()) return message->text.value_or("(broken)");
    }
    return "(nothing)";
}

TEST(LocalListenerTest, HearsAMessageThatComesInPiecesAmongManySilentConnections) {
    LocalListener listener = LocalListener::OnLoopback(0, kLines);
    std::vector<LoopbackClient> silent;
    for (int count = 0; count < 70; ++count) silent.emplace_back(listener.Port());
    silent.back().StopSending();
    const LoopbackClient client(listener.Port());

    client.Send("12345678\r");
    EXPECT_EQ(Heard(listener), "(nothing)");
    client.Send("\n");
    EXPECT_EQ(Heard(listener), "12345678");
    EXPECT_EQ(Heard(listener), "(nothing)");
}

TEST(LocalListenerTest, AMessageThatIsTooLongOrBreaksOffHasNoText) {
    LocalListener listener = LocalListener::OnLoopback(0, kLines);
    for (const char* bytes : {"123456789\r\n", "123"}) {
        const LoopbackClient client(listener.Port());
        client.Send(bytes);
        client.StopSending();
        EXPECT_EQ(Heard(listener), "(broken)") << bytes;
    }
}

TEST(LocalListenerTest, HasItsPortAloneAndOnOneAddressOnly) {
    const LocalListener listener = LocalListener::OnLoopback(0, kLines);

    EXPECT_THROW(LocalListener::OnLoopback(listener.Port(), kLines), IOError);
    EXPECT_FALSE(LoopbackClient(listener.Port(), "127.0.0.2").IsConnected());
}

TEST(LocalListenerTest, ASocketFileThatWasLeftBehindIsReplaced) {
    const test::TestBench bench;
    const std::filesystem::path path = bench.UserFolder() / "socket";
    LocalListener::OnSocketFile(path, kLines);
    EXPECT_FALSE(LocalListener::SendToSocketFile(path, "early\r\n"));

    LocalListener listener = LocalListener::OnSocketFile(path, kLines);

    EXPECT_TRUE(LocalListener::SendToSocketFile(path, "hello\r\n"));
    EXPECT_EQ(Heard(listener), "hello");
}

}  // namespace
