/*
 * Moves a row of equally wide labels to the left and sends each one that has gone far enough to
 * the back of the row. Start makes the labels, Update moves them, and SetName rewrites them all. A
 * name set before Start waits in profileName and is used when the labels are made.
 */
#include "hub/screens/profiles/ProfileNameScroller.h"

#include <algorithm>

#include "framework/kit/Theme.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

namespace {

constexpr Color kInTheDusk = Color::FromHex(0x6470c4);

Node NameTemplate() {
    TextStyle style = framework::kit::Type(FontFace::Title, 140, 76);
    style.color = kInTheDusk;
    return Text("Name", style).BestFit(28, 140).Ellipsis().At(kCenter).Size(700, kAll).Or(Upright().Size(420, kAll));
}

}  // namespace

Node ProfileNameScroller::Tree() {
    return Stack("Names").PassThrough().Clipped();
}

void ProfileNameScroller::Start() {
    const float screen = CanvasRect::Of(Object()).Width();
    for (int i = 0; i < poolSize; ++i) {
        Label& name = Node::Get<Label>(Mount(NameTemplate(), Object()));
        name.SetText(profileName);
        // With labels 700 wide, a padding of 100 and a screen of 1000, the first three stand at
        // -1000, -200 and 600.
        name.GetRect().SetOffset({(paddingInPx + name.GetRect().Width()) * static_cast<float>(i) - screen, 0});
        names.emplace_back(name);
    }
}

void ProfileNameScroller::Update() {
    const float screen = CanvasRect::Of(Object()).Width();
    const auto place = [](const Ref<Label>& name) { return name->GetRect().Offset().x; };
    for (const Ref<Label>& name : names) {
        float x = place(name) - 1;
        // On that screen a label goes to the back once x is below -1100. Its new place is the
        // highest offset in the row plus 100 plus 700, which keeps the gap the same.
        if (x + paddingInPx < -screen) {
            x = paddingInPx + place(*std::ranges::max_element(names, {}, place)) + name->GetRect().Width();
        }
        name->GetRect().SetOffset({x, 0});
    }
}

void ProfileNameScroller::SetName(const std::string& newName) {
    profileName = newName;
    for (const Ref<Label>& name : names) name->SetText(newName);
}

}  // namespace hub
