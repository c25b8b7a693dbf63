/*
 * Lays out samples of the kit's widgets as titled shelves on one scrolling page. Each shelf
 * function returns a node tree built from literal sample data, and KitView::Tree stacks the
 * shelves under a button that carries the player's name. Every shelf goes through Shelf, which
 * gives it a heading and a grid with a second cell width for upright screens. Icons and avatars
 * are listed from the resource folders, so a new picture there appears without a change here.
 */
#include "shell/developer/KitView.h"

#include "engine/core/Resources.h"
#include "framework/kit/Kit.h"
#include "framework/localization/LocaleSelectionMenuController.h"
#include "framework/views/Spinner.h"

namespace shell {

using namespace engine;
using namespace framework::kit;

namespace {

// Meant for Then, which passes the built object. T is the component to disable, and the object
// must have one.
template <class T>
void Off(SceneObject& object) {
    Node::Get<T>(object).SetInteractable(false);
}

void On(SceneObject& object) {
    Node::Get<Toggle>(object).SetOn(true);
}

// As many side by side as fit; on an upright screen the cells have the second width.
Node Shelf(std::string name, Vector2 cell, float uprightWidth, Nodes pieces) {
    // The cell widths are chosen to fill the page, which is 930 wide with its padding: two cells
    // of 430 and a gap of 12 take 872, and three of 282 with two gaps take 870. Upright, a row is
    // about 328 wide: one cell of 328, two of 160 with a gap of 8, or five of 58, which take 322.
    const Node grid = Grid("Pieces", {.gap = 12, .align = kTopLeft, .cell = cell}, std::move(pieces))
                          .Or(Upright().AsGrid({.gap = 8, .cell = {uprightWidth, cell.y}}));
    // The name serves as the node's name and, through Says, as the literal heading; it is no
    // localization key.
    return Column(name, {.gap = 8}, {Text("Heading", kSmall).Says(name).Align(kLeft).Tint(kQuiet), grid});
}

// Calls `show` with the bare name and the full path of each picture that lies directly in the
// folder.
Nodes PicturesIn(const std::string& folder, const std::function<Node(std::string name, std::string path)>& show) {
    Nodes pictures;
    for (const std::string& path : Resources::List(folder)) {
        // Drops the folder and the slash after it: "Icons/Login" in "Icons" loses 5 + 1 characters
        // and becomes "Login". The folder must therefore be given without a slash at its end.
        const std::string name = path.substr(folder.size() + 1);
        // A slash that is left over means a subfolder, and such pictures are skipped. So are those
        // whose name ends in "Blink", which get no cell of their own.
        if (name.find('/') == name.npos && !name.ends_with("Blink")) pictures.push_back(show(name, path));
    }
    return pictures;
}

Node Icons() {
    return Shelf("Icons", {44, 44}, 44, PicturesIn("Icons", [](std::string name, std::string path) {
                     // These pictures have colours of their own, so they are tinted white, which
                     // leaves them as they are; the others take kCalm. "Synchronize" begins with
                     // "Sync" too but is an ordinary icon, hence the exception. A new coloured
                     // icon needs one of these prefixes or another test here.
                     const bool bringsColour = name.starts_with("Status") || name.starts_with("Update") ||
                                               name.starts_with("TeacherMode") ||
                                               (name.starts_with("Sync") && name != "Synchronize");
                     return Sign(name, path, 40, bringsColour ? Color::White() : kCalm);
                 }));
}

Node Avatars() {
    return Shelf("Avatars", {60, 60}, 56,
                 PicturesIn("Avatars", [](std::string name, std::string path) { return Icon(name, path).Do(Blink); }));
}

// clang-format off
Node Buttons() {
    // "Off" shows the disabled look. It is switched off in Then, because that works on the
    // finished object and its Button.
    return Shelf("Buttons", {282, 56}, 328, {
        PrimaryButton("Primary", "Corvane.Login.LogIn", "Icons/Login"),
        SecondaryButton("Secondary", "Corvane.Profiles.Title", "Icons/Group"),
        NoButton("No", "Corvane.No"),
        YesButton("Yes", "Corvane.Yes"),
        DangerButton("Danger", "Corvane.StatusMenu.Quit", "Icons/Quit"),
        WordButton("Tinted", Tone::Tinted, "Corvane.Accept").Tint(kCalm),
        YesButton("Off", "Corvane.Ok").Then(Off<Button>),
        Link("Link", "Corvane.Legal.Terms", "Icons/Terms"),
    });
}

Node RoundButtons() {
    // Thirteen pieces of 56 with twelve gaps of 12 take 872, just one row of the wide page. A
    // fourteenth would start a second row.
    return Shelf("Round buttons", {56, 56}, 58, {
        RoundButton("Play", Tone::Primary, "Icons/Launch"),
        RoundButton("Back", Tone::Secondary, "Icons/Back"),
        RoundButton("Tick", Tone::Yes, "Icons/Tick"),
        RoundButton("Reset", Tone::Danger, "Icons/Reset"),
        RoundButton("Info", Tone::Paper, "Icons/Info"),
        RoundButton("Heart", Tone::Tinted, "Icons/Heart").Tint(kPlum),
        RoundButton("Off", Tone::Primary, "Icons/Launch").Then(Off<Button>),
        KeyButton("Key", "7").Size(56, 56),
        CheckBox("Unchecked"),
        CheckBox("Checked").Then(On),
        Wheel("Wheel").Size(48, 48),
        Stack("Busy", {Embed<framework::Spinner>("Cards").Size(56, 56)}),
        ProgressRing("Ring", kStop).Size(56, 56).Set<Picture>([](Picture& ring) { ring.fillAmount = 0.4f; }, "Fill"),
    });
}

Node Controls() {
    // States that would normally come from use are set by hand here: the faulty field, the switch
    // that is on, the half-way slider. The tabs share the ToggleGroup on their row, and the first
    // starts as the chosen one.
    return Shelf("Controls", {430, 64}, 328, {
        Field("Field", "Corvane.Profiles.NamePlaceholder"),
        Field("Faulty").Set<TextField>([](TextField& field) { field.SetText("R2-D2"); field.faulty = true; }),
        Switch("Switch", "Corvane.Accessibility.Reader", "Icons/Speaker").Height(64).Then(On),
        Row("Tabs", {.gap = 8}, {
            Tab("First", "Corvane.UserType.Student").Grow().Then(On),
            Tab("Second", "Corvane.UserType.Teacher").Grow(),
        }).With<ToggleGroup>(),
        Row("Rate", {.gap = 8}, {
            Sign("Slow", "Icons/Slow", 36),
            SliderBar("Slider").Grow().Set<Slider>([](Slider& slider) { slider.SetValue(0.5f); }),
            Sign("Fast", "Icons/Fast", 36),
        }),
        DropdownRow("Dropdown").Set<Dropdown>([](Dropdown& list) { list.SetOptions({"3A", "3B", "4A"}); }),
        Entry("Entry", "Corvane.Legal.PrivacyPolicy", "Icons/Privacy", "Icons/Website"),
        ProgressBar("Progress").Set<Slider>([](Slider& slider) { slider.SetValue(0.33f); }),
    });
}

// The name grows into the free width and is cut with an ellipsis, so a long one can't push the
// badge and the delete button out of the card. It is used twice and so isn't moved, unlike the
// avatar's path.
Node Pupil(std::string name, std::string avatar) {
    return Card(name, {
        Icon("Avatar", std::move(avatar)).Size(56, 56),
        Text("Name", kLabel).Says(name).Align(kLeft).Ellipsis().Grow(),
        Badge("Class").Says("3A"),
        SignButton("Delete", "Icons/Delete", kStop),
    });
}

Node Plates() {
    // One of the names is long on purpose of the layout: it puts the ellipsis in Pupil to the
    // test. The tiles stand side by side and turn into a column on an upright screen.
    return Shelf("Plates", {430, 188}, 328, {
        List("List", Column("Rows", {.gap = 4}, {
            Pupil("Amina", "Avatars/panda"),
            Pupil("Anne-Charlotte de la Tour", "Avatars/sheep"),
            Pupil("Veeti", "Avatars/robot"),
        })).Width(kAll - 16),
        Row("Tiles", {.gap = 10}, {
            MenuTile("Code", "Corvane.StatusMenu.ClassCode", "Icons/ClassCode", kMoss).Width(kAll),
            MenuTile("Settings", "Corvane.Settings.Title", "Icons/Settings", kPlum).Width(kAll),
        }).Or(Upright().AsColumn({.gap = 4})),
        Column("Blackboard", {.padding = {24, 24, 36}, .gap = 8}, {
            Text("Heading", kLabel, "Corvane.ClassCodeMenu.ClassCodeMessage").Tint(kPaper),
            Row("Boxes", {.gap = 6}, {
                Stack("Filled", {Text("Letter", kCode).Says("K")}).Plate(kFilledCodeBox).Size(64, 80),
                Stack("Selected", {
                    Icon("Cursor", "Kit/CodeCursor").At(kBottom, {0, 14}).Do(Wink),
                }).Plate(kSelectedCodeBox).Size(64, 80),
                Stack("Empty").Plate(kChalkCodeBox).Size(64, 80),
            }),
        }).Plate(kBlackboard),
        Column("Sky", {.padding = {0, 12, 10}, .gap = 28}, {
            Speech("Speech", kLabel, "Corvane.Profiles.Empty"),
            NamePlate("NamePlate").Says("Oskar"),
        }).Plate(kNightPanel),
    });
}

Node Typefaces() {
    // The samples go beyond Latin letters to Cyrillic, Japanese and Korean, so a typeface without
    // those glyphs shows up. "Il1" sets three look-alike characters side by side. The two samples
    // with tags need Rich to have them read as markup.
    return Shelf("Type", {209, 64}, 160, {
        Text("Hero", kHero).Says("Hero"),
        Text("Title", kTitle).Says("Title"),
        Text("Label", kLabel).Says("Label Ярлык"),
        Text("Small", kSmall).Says("Small 小さい"),
        Text("Body", kBody).Says("Body, <b>bold</b>").Rich(),
        Text("Prose", kProse).Says("Prose, <size=28>large</size>").Rich(),
        Text("Note", kNote).Says("Note 메모"),
        Text("Code", kCode).Says("Il1"),
    });
}

}  // namespace

// Fills m_Name through Into, so ShowName may be called only once the tree is built. The player
// button ends 16 + 56 = 72 below the top, and the page starts at 84, which leaves 12 between them.
// Being 96 shorter than the safe area, the page also keeps 96 - 84 = 12 free at the bottom. Change
// these numbers together.
Node KitView::Tree() {
    return ScreenLayer("Kit", {
        Stack("Sky").Plate({"School/Sky"}),
        Safe({
            RowButton("Player", {
                Icon("Avatar", "Avatars/default").Size(40, 40),
                Text("Name", kLabel).Align(kLeft).Ellipsis().Grow().Into(m_Name),
                Sign("Sign", "Icons/Edit", 24),
            }).At(kTopRight, {-16, -16}).Size(248, 56).OnClick(onEditName),
            Scroll("Page", Column("Shelves", {.gap = 24}, {
                Buttons(), RoundButtons(), Controls(), Plates(), Typefaces(), Icons(), Avatars(),
            })).Plate(kPanel).Padding({20, 28, 28}).At(kTop, {0, -84}).Size(930, kAll - 96)
               .Or(Upright().Width(kAll - 16).Padding({14, 14, 22}))
               .Add({ScrollBar().Offset({-10, 0}).Height(kAll - 64).Or(Upright().Offset({-6, 0}))}),
        }),
        Embed<framework::LocaleSelectionMenuController>("Language"),
    });
}
// clang-format on

}  // namespace shell
