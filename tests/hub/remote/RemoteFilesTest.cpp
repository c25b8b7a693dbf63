// Files that the maker serves: fetched once, kept whole or not at all.

#include <gmock/gmock.h>

#include <fstream>

#include "engine/audio/AudioClip.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/graphics/Texture.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "hub/remote/DataConverter.h"
#include "hub/remote/RemoteFileService.h"
#include "hub/remote/SavWav.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// The value, or what went wrong.
template <class T>
std::string Say(const framework::Result<T>& result) {
    const auto value = [](const T& found) {
        if constexpr (std::convertible_to<T, std::string>) return std::string(found);
        if constexpr (std::same_as<T, const AudioClip*>) return std::string(found ? "a sound" : "nothing");
        return std::string("a value");
    };
    return result.Match(value, [](const std::exception_ptr& error) {
        return "failed: " + std::string(ErrorAs<std::exception>(error)->what());
    });
}

std::string Silence(int frames) {
    std::string song;
    for (int i = 0; i < frames; ++i) song += "\xff\xfb\x10\xc0" + std::string(100, '\0');
    return song;
}

class RemoteFilesTest : public testing::Test {
protected:
    RemoteFilesTest() {
        bench.Serve([this](const WebRequest& request) {
            if (request.url == "http://maker.example/file") return WebResponse{.body = body};
            return WebResponse{.status = HttpStatusCode::NotFound};
        });
    }

    std::string Load(const std::string& url, bool skipCache = false) {
        return Say(bench.Await(RemoteFileService::LoadFile(url, "Background", skipCache)));
    }
    std::string Play(const std::string& url) {
        return Say(bench.Await(RemoteFileService::GetAudioFile(url, "My Song", false)));
    }
    std::vector<std::string> Kept() const {
        std::vector<std::string> names;
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(RemoteFileService::GetStoragePath(""), none)) {
            names.push_back(entry.path().filename());
        }
        return names;
    }

    const std::string kGood = "http://maker.example/file";
    const std::string kMissing = "http://maker.example/elsewhere";
    test::TestBench bench;
    std::string body = "first";
};

TEST_F(RemoteFilesTest, AFileIsFetchedOnceAndAFailureKeepsNothing) {
    EXPECT_THAT(Load(kMissing), HasSubstr("failed: GET http://maker.example/elsewhere"));
    EXPECT_THAT(Load("file:///etc/passwd"), HasSubstr("failed"));
    EXPECT_THAT(Kept(), IsEmpty());

    EXPECT_EQ(Load(kGood), "first");
    body = "second";
    EXPECT_EQ(Load(kMissing), "first");
    EXPECT_EQ(Load(kGood, true), "second");
    EXPECT_THAT(bench.Requests(), SizeIs(3));
    RemoteFileService::Forget("Background");
    EXPECT_THAT(Kept(), IsEmpty());
}

TEST_F(RemoteFilesTest, OnlyAWholeSongIsKept) {
    EXPECT_EQ(Play(kMissing), "nothing");
    body = "<html>";
    EXPECT_EQ(Play(kGood), "nothing");
    EXPECT_THAT(Kept(), IsEmpty());
    EXPECT_THAT(bench.TakeErrors(), SizeIs(2));

    body = Silence(40);
    EXPECT_EQ(Play(kGood), "a sound");
    EXPECT_EQ(Play(kMissing), "a sound");
    EXPECT_THAT(Kept(), ElementsAre("My Song.wav"));

    const std::filesystem::path path = RemoteFileService::GetStoragePath("My Song.wav");
    std::filesystem::resize_file(path, 1000);
    EXPECT_THAT(Play(kMissing), HasSubstr("failed"));
    EXPECT_THAT(Kept(), IsEmpty());
    EXPECT_EQ(Say(bench.Await(RemoteFileService::GetAudioFileFromStore(path))),
              "failed: " + path.string() + " not found");
}

TEST_F(RemoteFilesTest, TheFolderIsEmptiedButNotItsSubfolders) {
    EXPECT_THAT(Say(RemoteFileService::ClearCacheDirectory()), HasSubstr("failed"));
    Load(kGood);
    Files::WriteSafely(RemoteFileService::GetStoragePath("folder") / "file", "x");
    EXPECT_EQ(Say(RemoteFileService::ClearCacheDirectory()), "a value");
    EXPECT_THAT(Kept(), ElementsAre("folder"));
}

TEST_F(RemoteFilesTest, ABundleIsAnArchive) {
    const auto fetch = [this] { return bench.Await(RemoteFileService::GetWebAssetBundle(kGood, 7)); };
    EXPECT_THAT(Say(fetch()), HasSubstr("failed"));
    const std::vector<Zip::Entry> files{{"Pictures/Sun.svg", "<svg/>"}};
    body = Zip::Pack(files);
    fetch().Match([&](const auto& entries) { EXPECT_EQ(entries, files); }, [](const auto&) { FAIL(); });
    EXPECT_THAT(Kept(), IsEmpty());
}

TEST_F(RemoteFilesTest, BytesBecomeAPictureOrAnError) {
    const std::string svg = "<svg width=\"4\" height=\"3\"></svg>";
    DataConverter::ByteArrayToSprite(svg).Match([](const Texture* picture) { EXPECT_EQ(picture->Width(), 4); },
                                                [](const auto&) { FAIL(); });
    EXPECT_EQ(Say(DataConverter::ByteArrayToTexture2D("no picture")),
              "failed: unable to load image from given byte array");
    EXPECT_EQ(Say(DataConverter::ByteArrayToString("Åse")), "Åse");
}

TEST_F(RemoteFilesTest, AWaveFileIsExactToTheByte) {
    const std::string header =
        "52494646 34000000 57415645 666d7420 10000000 0100 0200 44ac0000 10b10200 0400 1000 64617461 10000000";
    const std::string samples = "ff7f 0180 ff3f 0000 ff7f 0180 0000 0000";
    SavWav::Save("remoteFiles/Short.WAV", {44100, 2, {1, -1, 0.5f, 0, 3, -3, 0.00001f, -0.00001f}});
    std::string bytes;
    for (const char byte : Files::Read(RemoteFileService::GetStoragePath("Short.WAV"))) {
        bytes += fmt::format("{:02x}", static_cast<unsigned char>(byte));
    }
    std::string expected = header + samples;
    std::erase(expected, ' ');
    EXPECT_EQ(bytes, expected);
    SavWav::Save("Long", {44100, 2, std::vector<float>(2000)});
    EXPECT_EQ(std::filesystem::file_size(Folders::PersistentData() / "Long.wav"), 4044u);
}

}  // namespace
