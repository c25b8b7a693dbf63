/*
 * Checks what the engine takes from the system around it: zip archives packed and unpacked in
 * memory, facts about the machine, and links handed from one start of the program to another. A
 * link travels from Links::Call through a folder to the Receiver of that folder, and Poll then
 * raises Application::LinkOpened. The tests with a TestBench use its user folder or its command
 * line.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/files/Files.h"
#include "engine/os/Device.h"
#include "engine/os/Links.h"
#include "engine/os/Zip.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace testing;

TEST(Zip, WhatIsPackedComesBack) {
    // A name beyond ASCII inside a folder, a long text, an empty one, and bytes that include a
    // zero, which is why their length of 4 is given.
    const std::vector<Zip::Entry> entries{
        {"logs/Åse.log", std::string(100'000, 'x')}, {"empty", ""}, {"bytes", std::string("\0\xff\r\n", 4)}};
    // The 100,000 equal letters have to be compressed to fit in here.
    EXPECT_LT(Zip::Pack(entries).size(), 1000);
    EXPECT_EQ(Zip::Unpack(Zip::Pack(entries)), entries);
    EXPECT_THAT(Zip::Unpack(Zip::Pack({})), IsEmpty());
    EXPECT_THROW(Zip::Pack({{"twice", "1"}, {"twice", "2"}}), IOError);
}

TEST(Zip, ABrokenOrSwollenArchiveIsRefused) {
    const std::string sound = Zip::Pack({{"a", std::string(600, 'x')}, {"b", std::string(600, 'y')}});
    std::string flipped = sound;
    // Changes one byte and keeps the length, so the damage shows in the content alone.
    flipped[33] ^= 0x55;
    for (const std::string& broken : {std::string(), std::string("rubbish"), sound.substr(0, 60), flipped}) {
        EXPECT_THROW(Zip::Unpack(broken), FormatError);
    }
    // The limit is on the unpacked bytes of all entries together: 600 and 600 just fit into 1200.
    EXPECT_NO_THROW(Zip::Unpack(sound, 1200));
    EXPECT_THROW(Zip::Unpack(sound, 1199), FormatError);
}

TEST(Device, TellsOfTheMachineAndLetsTheCommandLineDecideOnItsNetwork) {
    const test::TestBench bench;
    const ThisDevice device;
    EXPECT_THAT(device.Facts().operatingSystem, StartsWith("Linux "));
    EXPECT_GT(device.Facts().systemMegabytes, 100);
    // Each Read replaces the command line before it, so the later --offline is not mixed with
    // --online.
    CommandLine::Read(std::vector<std::string>{"--online"});
    EXPECT_TRUE(device.IsNetworkReachable());
    CommandLine::Read(std::vector<std::string>{"--offline"});
    EXPECT_FALSE(device.IsNetworkReachable());
}

// A call without a link, as from a second start, only brings the program to the front.
TEST(Links, OnlyLinksReachTheProgramOfThatFolderAndOnlyWhileItRuns) {
    const test::TestBench bench;
    const std::filesystem::path ours = bench.UserFolder() / "a", theirs = bench.UserFolder() / "b";
    Files::CreateFolders(ours);
    Files::CreateFolders(theirs);
    std::vector<std::string> heard;
    Application::LinkOpened().Add(bench, [&](const std::string& link) { heard.push_back(link); });
    // The scheme with its "://" is 10 characters, which makes this text exactly kLongest long. One
    // more letter is too many.
    const std::string longest = "duzavur://" + std::string(Links::kLongest - 10, 'x');
    {
        Links::Receiver receiver(ours);
        // Nobody receives in this folder, and the call says so.
        EXPECT_FALSE(Links::Call("duzavur://elsewhere", theirs));
        for (const std::string& text : std::vector<std::string>{"duzavur://one?code=1", "", "rubbish", "://x",
                                                                "a b://c", "a://\x1b[2J", longest + "x", longest}) {
            // The call succeeds even for a text that is no link, as it did reach a running
            // program. The detour through ".." shows that two spellings of a folder lead to the
            // same receiver.
            EXPECT_TRUE(Links::Call(text, ours / ".." / "a"));
            // Poll answers whether a call came in, link or not. A text that is too long does not
            // count as one.
            EXPECT_EQ(receiver.Poll(), text.size() <= Links::kLongest) << text;
        }
    }
    EXPECT_THAT(heard, ElementsAre("duzavur://one?code=1", longest));
    EXPECT_FALSE(Links::Call("duzavur://late", ours));
}

}  // namespace
