// How the launchpad dresses for a season, and that nothing the maker's server sends can spoil it.

#include <gmock/gmock.h>

#include "engine/audio/AudioSource.h"
#include "engine/canvas/Canvas.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scenes.h"
#include "framework/persistence/DataPersistence.h"
#include "hub/remote/RemoteFileService.h"
#include "hub/remote/SplitToolService.h"
#include "hub/screens/seasons/DateRange.h"
#include "hub/screens/seasons/LaunchpadSeasonLayer.h"
#include "hub/screens/seasons/SeasonalVisibility.h"
#include "hub/support/FamilyDevice.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace hub;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char kFilm[] = R"({"v":"5.5.2","fr":10,"ip":0,"op":10,"w":40,"h":30,"layers":[{"ty":1,"ind":1,"ip":0,"op":10,
    "st":0,"sw":40,"sh":30,"sc":"#ff0000",
    "ks":{"a":{"k":[0,0]},"p":{"k":[0,0]},"s":{"k":[100,100]},"r":{"k":0},"o":{"k":100}}}]})";

class SeasonTest : public testing::Test {
protected:
    SeasonTest() {
        bench.Manager().SplitToolService = std::make_shared<SplitToolService>(storage, *bench.Manager().Analytics);
        bench.Manager().SeasonalityManager = std::make_shared<SeasonalityManager>(*bench.Manager().SplitToolService);
        bench.Serve([this](const WebRequest& request) {
            if (request.url == "http://maker.example/film") return WebResponse{.body = film};
            if (request.url == "http://maker.example/song") return WebResponse{.body = song};
            return bench.servers(request);
        });
    }

    void Show(const std::string& season) {
        bench.family.Configure(LaunchpadSeason::kKey, season);
        Mount(Layer("Canvas", depth::kHostScreen,
                    {Stack("Sea").Plate({}).With<SeaColoriser>().Into(sea).Set<SeaColoriser>(
                         [this](SeaColoriser& coloriser) { coloriser.sea = sea; }),
                     SeasonLayer()}),
              Scenes::Active());
        bench.RunFor(1);
    }
    bool ShowsFilm() const { return bench.Drawn().HasPicture("MovingPicture"); }

    test::FamilyDevice bench;
    framework::DataPersistence storage{"AbTest"};
    Ref<Picture> sea;
    std::string film = kFilm;
    std::string song;
};

constexpr char kWinter[] = R"({"ID":"winter","background_animation":"http://maker.example/film",
    "sky_layer_bottom_color":"#fbeed0","sea_layer_color":"#c4dcff80","audio_file":"http://maker.example/song"})";

TEST_F(SeasonTest, ASeasonBringsItsAnimationItsMusicAndItsSea) {
    for (int i = 0; i < 40; ++i) song += "\xff\xfb\x10\xc0" + std::string(100, '\0');
    Show(kWinter);
    EXPECT_TRUE(ShowsFilm());
    EXPECT_EQ(sea->color, Color::FromHex(0xc4dcff).WithAlpha(128 / 255.0f));
    ASSERT_THAT(bench.Sounds(), SizeIs(1));
    EXPECT_EQ(bench.Sounds().front().playback, Playback::Loop);
}

TEST_F(SeasonTest, WithoutASeasonTheScreenStaysAsItIs) {
    sea = nullptr;
    Show("null");
    EXPECT_FALSE(ShowsFilm());
    EXPECT_EQ(sea->color, Color::White());
    EXPECT_THAT(bench.Sounds(), IsEmpty());
}

TEST_F(SeasonTest, AnAnimationAloneStillShowsButIsNoSeason) {
    Show(R"({"background_animation":"http://maker.example/film","sea_layer_color":"teal",
             "audio_file":"http://maker.example/song"})");
    EXPECT_TRUE(ShowsFilm());
    EXPECT_EQ(sea->color, Color::FromHex(0x008080));
    EXPECT_THAT(bench.Requests(),
                testing::Not(testing::Contains(testing::Field(&WebRequest::url, "http://maker.example/song"))));
}

TEST_F(SeasonTest, WhatIsNoAnimationOrSongIsNotKept) {
    const std::string bad[] = {std::string(kFilm).substr(0, 200), "<html>", "", std::string(5 << 20, ' ')};
    for (const std::string& bytes : bad) {
        film = song = bytes;
        Show(kWinter);
        EXPECT_FALSE(ShowsFilm());
        EXPECT_THAT(bench.Sounds(), IsEmpty());
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        RemoteFileService::ClearCacheDirectory().Match([](int) {}, [](const auto&) {});
        EXPECT_FALSE(std::filesystem::exists(RemoteFileService::GetStoragePath("SeasonBackground")));
    }
}

TEST_F(SeasonTest, WhatGoesBeforeTheSeasonComesIsLeftAlone) {
    bench.family.Configure(LaunchpadSeason::kKey, kWinter);
    for (int frames = 0; frames < 8; ++frames) {
        SceneObject& canvas = Mount(Layer("Canvas", depth::kHostScreen, {SeasonLayer()}), Scenes::Active());
        bench.RunFrames(frames);
        canvas.Destroy();
        bench.RunFor(0.2f);
        RemoteFileService::ClearCacheDirectory().Match([](int) {}, [](const auto&) {});
    }
    bench.TakeErrors();
}

TEST_F(SeasonTest, AnObjectMayShowOrHideDuringASeason) {
    struct Row {
        bool isSeason;
        std::vector<std::string> hide;
        std::vector<std::string> show;
        bool isDefault;
        bool isShown;
    };
    const std::vector<std::string> key{LaunchpadSeason::kKey};
    const Row rows[] = {{false, key, {}, true, true},       {false, {}, key, false, false},
                        {true, key, key, true, false},      {true, {}, key, false, true},
                        {true, {"winter"}, {}, true, true}, {true, {}, {"winter"}, false, false}};
    for (const Row& row : rows) {
        bench.family.Configure(LaunchpadSeason::kKey, row.isSeason ? kWinter : "{}");
        bench.Await(bench.Manager().SplitToolService->FetchData());
        SceneObject& object = SceneObject::Create("Object");
        auto& visibility = object.AddComponent<SeasonalVisibility>();
        visibility.hideDuring = row.hide;
        visibility.showDuring = row.show;
        visibility.isDefaultEnabled = row.isDefault;
        bench.RunFrames(5);
        EXPECT_EQ(object.IsActiveSelf(), row.isShown) << &row - rows;
    }
}

TEST(DateRangeTest, BothEndsCountAsWholeDays) {
    using namespace std::chrono;
    const auto day = [](int number) { return DateRange::Date(local_days(year(2024) / 3 / number)); };
    const DateRange range(day(1), DateRange::Span(24h));
    EXPECT_TRUE(range.IsDateInRange(day(1)));
    EXPECT_TRUE(range.IsDateInRange(day(2) + 23h));
    EXPECT_FALSE(range.IsDateInRange(day(3)));
    EXPECT_EQ(DateRange(day(1), day(2)).Duration, 24h);

    std::vector<DateRange::Date> dates;
    for (const auto date : range.GetIterator(6h)) dates.push_back(date);
    EXPECT_THAT(dates, testing::ElementsAre(day(1), day(1) + 6h, day(1) + 12h, day(1) + 18h));
    for (const auto date : DateRange(day(2), day(1)).GetIterator(1h)) FAIL() << date.time_since_epoch().count();
}

}  // namespace
