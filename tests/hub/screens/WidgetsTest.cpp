// The small parts of the hub's screens.

#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scenes.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/login/LoginAccessControllerStub.h"
#include "hub/screens/widgets/AppIconLibrary.h"
#include "hub/screens/widgets/ButtonAnimation.h"
#include "hub/screens/widgets/ConditionalVisibility.h"
#include "hub/screens/widgets/ForceUpdateRectTransforms.h"
#include "hub/screens/widgets/LanguageDependantFontSize.h"
#include "hub/screens/widgets/LaunchpadLayout.h"
#include "hub/screens/widgets/PageViewController.h"
#include "hub/screens/widgets/ParentRectTransformFitter.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/screens/widgets/RectTransformExtensions.h"
#include "hub/screens/widgets/SafeAreaAids.h"
#include "hub/screens/widgets/UIMaxSize.h"
#include "hub/screens/widgets/ViewSupportingOrientationChange.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace hub;
using testing::ElementsAre;
using testing::HasSubstr;

class WidgetsTest : public testing::Test {
protected:
    // Each call mounts a new canvas in the active scene, and earlier ones stay. The result is the
    // object of the given node: Children() holds pointers, so [0] merely follows the first of
    // them.
    SceneObject& Show(Node node) {
        return Mount(Layer("Canvas", depth::kHostScreen, {std::move(node)}), Scenes::Active()).Children().front()[0];
    }

    test::HubBench bench;
};

TEST_F(WidgetsTest, ALongLanguageGetsSmallerLetters) {
    struct Row {
        std::string locale;
        float size;
    };
    Label& label = Node::Get<Label>(Show(Text("Word", {}).With<LanguageDependantFontSize>()));
    // The sizes go up again after fr and pt-BR, so a size must come from the language alone and
    // not from shrinking the one before it.
    for (const Row& row : {Row{"pl", 12}, Row{"fr", 8}, Row{"pt-BR", 9}, Row{"nb", 12}, Row{"en", 13}, Row{"it", 12}}) {
        bench.Manager().LocalizationProvider->Settings().SelectLocale(row.locale);
        Application::FocusChanged()(true);
        bench.RunFrames();
        EXPECT_EQ(label.Style().size, row.size) << row.locale;
    }
}

TEST_F(WidgetsTest, ANotchCountsAsPadding) {
    struct Row {
        float topAnchor;
        float inset;
    };
    // The parent is 600 high, so an anchor at 0.95 already leaves 30 free at the top, and 10 are
    // missing from the padding of 40. At 0.9 the 60 are more than enough, and the inset stops at 0
    // instead of going to -20.
    for (const Row& row : {Row{0.95f, 10}, Row{0.9f, 0}, Row{1, 40}}) {
        Ref<SafeArea> area;
        Ref<CanvasRect> content;
        Show(Stack("Parent", {Stack("Content").Into(content), Stack("Safe").With<SafeArea>().Into(area)})
                 .With<SafeAreaAnchorAdjustment>()
                 .Set<SafeAreaAnchorAdjustment>([&](SafeAreaAnchorAdjustment& adjustment) {
                     // This runs during the mounting, once the children have filled content and
                     // area. Before it, both references are still empty.
                     content->SetAnchors({0, 0}, {1, row.topAnchor});
                     content->Place([](Placement& placement) { placement.height.min = 600; });
                     adjustment.rectTransform = content;
                     adjustment.safeArea = area;
                     adjustment.defaultPadding = {40, 0, 0, 0};
                 })
                 .At(kCenter)
                 .Height(600));
        EXPECT_NEAR(RectTransformExtensions::GetTop(*content), row.inset, 0.01f) << row.topAnchor;
        EXPECT_EQ(RectTransformExtensions::GetBottom(*content), 0);
    }
}

TEST_F(WidgetsTest, APressedFaceSinksOntoTheButtonsEdge) {
    auto& button = Node::Get<ButtonAnimation>(Show(Stack("Button").Size(80, 40).With<ButtonAnimation>()));
    SceneObject& face = Mount(Stack("Face").Fill(), button.Object());
    button.surface = CanvasRect::Of(face);
    // Top and bottom add up to 4 in both states, so the face keeps its height of 36 in the 40 high
    // button and just moves down by 3.
    for (const auto& [pressed, top, bottom] : {std::tuple{true, 3.0f, 1.0f}, {false, 0.0f, 4.0f}}) {
        button.SetPressed(pressed);
        EXPECT_EQ(RectTransformExtensions::GetTop(*button.surface), top);
        EXPECT_EQ(RectTransformExtensions::GetBottom(*button.surface), bottom);
    }
}

TEST_F(WidgetsTest, AnUnknownAppHasNoIcon) {
    EXPECT_NE(AppIconLibrary::Get("com.corvane.duzavur"), nullptr);
    // A name without an icon gives null and no error, so a caller has to check for it.
    EXPECT_EQ(AppIconLibrary::Get("com.corvane.nobody"), nullptr);
}

TEST_F(WidgetsTest, WhatGrowsTooWideKeepsItsChildrenInTheMiddle) {
    SceneObject& row = Show(Row("Row", {}, {Stack("Child").Width(kAll)}).With<UIMaxSize>());
    auto& limit = Node::Get<UIMaxSize>(row);
    limit.useMaxWidth = true;
    CanvasRect& rect = CanvasRect::Of(row);
    // 131 is 31 more than the 100 that still needs no padding. Half of that, 15.5, becomes 16 on
    // both sides and leaves the child 99 wide. Going down to 100 and 60 takes the padding away
    // again.
    for (const auto& [width, padding] : {std::pair{131.0f, 16.0f}, {100.0f, 0.0f}, {60.0f, 0.0f}}) {
        rect.SetWidth(width);
        rect.InvalidateLayout();
        EXPECT_EQ(CanvasRect::Of(*row.FindChild("Child")).Width(), width - 2 * padding);
        EXPECT_EQ(rect.GetPlacement().layout.padding.left, padding);
    }
}

TEST_F(WidgetsTest, WhatWasDrawnForAnotherParentIsScaledOnce) {
    Ref<SceneObject> drawing;
    SceneObject& parent = Show(Stack("Parent", {Stack("Drawing").With<ParentRectTransformFitter>().Into(drawing)})
                                   .At(kCenter)
                                   .Size(2048, 1000));
    // The size it was drawn for is set before the first frame, which does the scaling. The ratios
    // are 2048 / 1024 = 2 and 1000 / 768 = 1.30, and the smaller is taken so that the drawing fits
    // both ways.
    drawing->GetComponent<ParentRectTransformFitter>()->idealParentSize = {1024, 768};
    bench.RunFrames();
    EXPECT_NEAR(drawing->m_LocalScale.x, 1000.0f / 768, 0.001f);
    // The new parent would ask for a scale of 0.5, but the first one has been settled and stays.
    CanvasRect::Of(parent).SetSize(512, 384);
    bench.RunFrames();
    EXPECT_NEAR(drawing->m_LocalScale.x, 1000.0f / 768, 0.001f);
}

TEST_F(WidgetsTest, DescendantsAreListedByGenerationsAndDoneAtTheEndOfTheFrame) {
    SceneObject& parent = Show(Column("A", {}, {Stack("B"), Stack("C", {Stack("D")}), Stack("E", {Stack("F")})})
                                   .With<ForceUpdateRectTransforms>());
    std::string names;
    for (const CanvasRect* rect :
         ForceUpdateRectTransforms::GetAllDescendentsOrderedByNumberOfAncestors(CanvasRect::Of(parent))) {
        names += rect->Object().Name();
    }
    // Children come before grandchildren, and siblings keep their order: B, C and E, then D and F.
    // A itself is not in the list.
    EXPECT_EQ(names, "BCEDF");

    int done = 0;
    auto& updater = Node::Get<ForceUpdateRectTransforms>(parent);
    // The callback is not run at once, and it is dropped after its call: three frames later it has
    // run one time, not three.
    updater.ForceUpdateOnNextLateUpdate([&] { ++done; });
    EXPECT_EQ(done, 0);
    bench.RunFrames(3);
    EXPECT_EQ(done, 1);
}

struct Page : PageView {
    explicit Page(std::string name) : title(std::move(name)) {}
    std::string Title() const override { return title; }
    std::string title;
};

struct Menu : PageViewController {
    std::string InitialPageTitle() const override { return "first"; }
    void OnCurrentPageChanged() override { ++changes; }
    int changes = 0;
};

TEST_F(WidgetsTest, AMenuShowsOnePageAtATime) {
    Ref<Menu> menu;
    std::vector<Ref<Page>> pages;
    Show(Stack("Menu", {Stack("A").With<Page>("first").Into(pages), Stack("B").With<Page>("second").Into(pages),
                        Stack("C").With<Page>("second").Into(pages)})
             .With<Menu>()
             .Into(menu)
             .Set<Menu>([&](Menu& found) {
                 found.pages = {pages.begin(), pages.end()};
             }));
    const auto shown = [&] {
        std::string names;
        for (const auto& page : pages) names += page->Object().IsActiveSelf() ? page->Object().Name() : "";
        return names;
    };
    bench.RunFrames();
    EXPECT_EQ(shown(), "A");
    // Two pages bear this title, and the first of them in the list is shown.
    menu->SetPage("second");
    EXPECT_EQ(shown(), "B");
    // Titles are compared with their case. An unknown one is logged and leaves the page and the
    // count alone, so the 2 changes are the initial page and "second".
    menu->SetPage("Second");
    EXPECT_EQ(shown(), "B");
    EXPECT_EQ(menu->changes, 2);
    EXPECT_EQ(bench.Logs().back().message, "Tried setting a page that does not exist Second");
}

TEST_F(WidgetsTest, AnObjectShowsByItsConditions) {
    struct Row {
        std::vector<Condition> conditions;
        bool inverse;
        bool isStub;
        bool isShown;
    };
    // Taken together, the rows say that all conditions must hold, that an empty list holds, and
    // that inverse turns the result round. Condition::None holds by itself, as the fifth row
    // shows. A stub user does not count as logged in.
    const Row rows[] = {{{}, false, false, true},
                        {{}, true, false, false},
                        {{Condition::IsLoggedIn}, false, true, false},
                        {{Condition::IsLoggedIn}, true, true, true},
                        {{Condition::IsLoggedIn, Condition::None}, false, false, true},
                        {{Condition::None, Condition::IsAndroid}, false, false, false}};
    const auto login = std::make_shared<LoginAccessControllerStub>(nullptr, *bench.Manager().Session);
    bench.Manager().LoginAccessController = login;
    for (const Row& row : rows) {
        login->currentUserIsStubUser = row.isStub;
        const SceneObject& object = Show(Stack("Object").With<ConditionalVisibility>(row.conditions, row.inverse));
        bench.RunFrames();
        EXPECT_EQ(object.IsActiveSelf(), row.isShown) << &row - rows;
    }
}

TEST_F(WidgetsTest, ARowOfTheLaunchpadKeepsClearOfANotch) {
    Screen::SetSize(2400, 1080);
    Screen::SetSafeArea(Rect{119, 0, 2281, 1080});
    // A new row is mounted for each question, so the padding follows the setting of that moment
    // and not that of an earlier row.
    const auto padding = [&] {
        return CanvasRect::Of(Show(Row("Row", {.padding = 5}).With<LaunchpadLandscapeLayoutGroupSafeArea>()))
            .GetPlacement()
            .layout.padding;
    };
    EXPECT_EQ(padding(), Insets(5, 60));
    bench.Manager().Settings->launchpadOrientation = ScreenOrientation::Portrait;
    // The setting decides here, not the screen, which is still 2400 wide and has its notch.
    EXPECT_EQ(padding(), Insets(5));
}

TEST_F(WidgetsTest, TheLogTellsWhereTheNotchIsInUnitsOfTheCanvas) {
    Screen::SetSize(2400, 1080);
    Screen::SetSafeArea(Rect{120, 0, 2280, 1080});
    // The width is measured and not written down as a number. The notch takes 120 of 2400 pixels,
    // a twentieth, so on a canvas 1000 wide the log would have to say 50. Fractions are cut off.
    const float canvas = CanvasRect::Of(Show(Stack("Object").Fill().With<UISafeArea>())).Width();
    const auto told = bench.Logs() | std::views::transform(&LogEntry::message);
    EXPECT_THAT(std::vector(told.begin(), told.end()),
                testing::Contains(fmt::format("safeAreaOffset: ({}, 0)", std::floor(canvas / 20))));
}

TEST_F(WidgetsTest, WhatShowsDependsOnHowTheLaunchpadIsHeld) {
    for (const auto& [orientation, name] :
         {std::pair{ScreenOrientation::LandscapeLeft, "Wide"}, {ScreenOrientation::Portrait, "Upright"}}) {
        bench.Manager().Settings->launchpadOrientation = orientation;
        const SceneObject& both = Show(Stack("Both", {Stack("Wide"), Stack("Upright")})
                                           .With<OrientationVisibilitySelector>()
                                           .Then([](SceneObject& object) {
                                               // The children can be found by name once they are
                                               // mounted, and the selector gets them before the
                                               // frame in which its choice is checked.
                                               auto& selector = Node::Get<OrientationVisibilitySelector>(object);
                                               selector.landscape = *object.FindChild("Wide");
                                               selector.portrait = *object.FindChild("Upright");
                                           }));
        bench.RunFrames();
        for (const SceneObject* one : both.Children()) EXPECT_EQ(one->IsActiveSelf(), one->Name() == name) << name;
    }
}

struct TurningView : ViewSupportingOrientationChange {
    void ChangeOrientation() override { ++layouts; }
    int layouts = 0;
};

TEST_F(WidgetsTest, AViewLaysItselfOutAnewWhenTheScreenIsTurned) {
    auto& view = Node::Get<TurningView>(Show(Embed<TurningView>("View").Fill()));
    struct Row {
        int width, height, layouts;
    };
    bench.RunFrames(2);
    // Layouts made while the view was first set up are not to count as turns.
    view.layouts = 0;
    // The count runs on from row to row. From 720 x 1280 to 390 x 844 the size changes but the
    // screen stays upright, so no layout is added. What matters is which side is longer.
    for (const Row& row : {Row{1280, 720, 0}, Row{720, 1280, 1}, Row{390, 844, 1}, Row{844, 390, 2}}) {
        Screen::SetSize(row.width, row.height);
        bench.RunFrames(2);
        EXPECT_EQ(view.layouts, row.layouts) << row.width << " x " << row.height;
    }
    view.SetVisible(false);
    view.SetVisible(true);
    bench.RunFrames(2);
    // Hiding and showing the view adds one layout without a turn.
    EXPECT_EQ(view.layouts, 3);
}

TEST_F(WidgetsTest, OneOverlayForTestersOutlivesItsScene) {
    EXPECT_FALSE(QAGUI::Exists());
    SceneObject::Create("QA").AddComponent<QAGUI>();
    bench.RunFrames();
    const Ref<SceneObject> second = SceneObject::Create("QA");
    second->AddComponent<QAGUI>();
    bench.RunFrames();
    // The second overlay has taken its own object away, which empties the reference.
    EXPECT_FALSE(second);
    // The overlay exists by now but draws nothing until it is made active.
    EXPECT_TRUE(bench.Drawn().Texts().empty());

    bench.Manager().Session->Data.userData = UserData{User{.username = "noor"}};
    bench.Manager().Session->Data.token = AuthorizationToken(Secret("geheim"), 60, {}, "", "");
    QAGUI::SetActive(true);
    bench.RunFrames();
    const std::string text = testing::PrintToString(bench.Drawn().Texts());
    EXPECT_THAT(text, HasSubstr("username: noor"));
    EXPECT_THAT(text, HasSubstr("backend: stub"));
    // The token lies in the same session as the user's name, so its absence is checked over all
    // the text drawn.
    EXPECT_THAT(text, testing::Not(HasSubstr("geheim")));
}

}  // namespace
