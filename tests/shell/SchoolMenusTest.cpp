// What the school's world adds to the game's own menus.

#include <gmock/gmock.h>

#include "accounts/profiles/ProfileViewData.h"
#include "engine/graphics/Texture.h"
#include "framework/settings/Deployment.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/root/StartGame.h"
#include "shell/support/MenuApp.h"

namespace test {
namespace {

using namespace engine;

TEST(SchoolMenus, ShowWhoPlays) {
    const auto player = std::make_shared<accounts::ProfileViewData>();
    for (const char* scene : {"ScMenuChap", "ScMenuLevel", "ScVictoryAll"}) {
        for (const auto& [width, height] : {std::pair{1024, 768}, {390, 844}}) {
            MenuApp app({.width = width, .height = height});
            player->avatar = Texture::Load("Avatars/fox");
            shell::StartGame(scene, [&](Container& services) {
                shell::StartChapter_LL(services, 0);
                services.BindInstance(player);
            });
            app.RunFor(3);
            ASSERT_EQ(app.Count("Avatars/fox"), 1) << scene;
            const Rect place = app.Drawn().Pictures("Avatars/fox").front().rect;
            EXPECT_TRUE(place.x >= 0 && place.XMax() <= static_cast<float>(width)) << scene << " at " << width;
            app.Screenshot(std::string("player-") + scene + std::to_string(width));
        }
    }
}

TEST(SchoolMenus, HaveTheStatusButtonOverThemButNoLevelHas) {
    MenuApp app;
    framework::Deployment::Use(R"({"AppContextScriptableInstaller": {"serviceLayer": "school"}})");
    app.Start("");
    app.JoinAClass();
    EXPECT_TRUE(app.Sees("MenuButton"));
    app.Tap("Buttons/Play");
    app.ArriveIn("IntroLevel1");
    EXPECT_FALSE(app.Sees("MenuButton"));
    app.EscapeTo("MathPlay");
    EXPECT_FALSE(app.Sees("MenuButton"));
    app.EscapeTo("ScMenuLevel");
    app.Tap("MenuButton");
    app.RunFor(0.5f);
    app.Tap("ChangeProfile");
    app.ArriveIn("ScLoginAccess");
    app.RunFor(1);
    EXPECT_EQ(app.TextOf("WelcomeBack/Message"), "Welcome back, Mira!");
}

}  // namespace
}  // namespace test
