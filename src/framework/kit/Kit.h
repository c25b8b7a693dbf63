#pragma once

#include <string>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/SafeArea.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/TextField.h"
#include "engine/canvas/Toggle.h"
#include "framework/kit/Face.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Motion.h"
#include "framework/kit/Theme.h"

// The ready-made pieces of a screen; `duzavur --scene Kit` shows them. With this namespace come the plain words too.
// A key names a text and an icon a picture, such as "Icons/Tick". A piece's words are its child "Label", its icon is
// "Sign". Whatever follows a piece wins over its own size and place.
namespace framework::kit {

using namespace engine::ui;

// The top of a View's tree: a canvas of its own that fades in and out with the view. A dialog's sheet also grows.
Node ScreenLayer(std::string name, Nodes children);
Node DialogLayer(std::string name, Nodes children);
// For all but backgrounds: the part of the screen that no notch covers.
Node Safe(Nodes children);

// What a button's colour says.
enum class Tone {
    Primary,    // The way on: one a screen.
    Secondary,  // A tool.
    Yes,        // With a tick.
    Danger,     // It destroys something.
    Paper,      // No, cancel, close.
    Tinted,     // Give it a dark colour with Tint.
};

// Buttons. One with words is 56 high and as wide as they are; from heights of 72 and 88 they are larger.
Node WordButton(std::string name, Tone tone, std::string key = {}, std::string icon = {});
Node PrimaryButton(std::string name, std::string key = {}, std::string icon = {});
Node SecondaryButton(std::string name, std::string key = {}, std::string icon = {});
Node DangerButton(std::string name, std::string key = {}, std::string icon = {});
Node PaperButton(std::string name, std::string key = {}, std::string icon = {});
// "No" stands at the left, and is where the keys begin.
Node YesButton(std::string name, std::string key = {});
Node NoButton(std::string name, std::string key = {});
Node RoundButton(std::string name, Tone tone, std::string icon, float size = 56);
// These two only look like one, on a card that is a button as a whole. They sink with it.
Node WordFace(std::string name, Tone tone, std::string key = {}, std::string icon = {});
Node RoundFace(std::string name, Tone tone, std::string icon, float size = 56);
// In the corner of a sheet.
Node CloseButton(std::string name);
// These two have no plate until they are pressed.
Node Link(std::string name, std::string key = {}, std::string icon = {});
Node SignButton(std::string name, std::string icon, Color color = kInk);
Node KeyButton(std::string name, std::string letter);
// A whole row is the target. For a shape of your own, say .Clickable().With<Face>(kTileFace).
Node RowButton(std::string name, Nodes children);
// A row that leads somewhere.
Node Entry(std::string name, std::string key, std::string icon, std::string endIcon = "Icons/Next");
// A tile on a wide screen, a row on an upright one.
Node MenuTile(std::string name, std::string key, std::string icon, Color color);

// Toggles. Put tabs under an object with a ToggleGroup.
Node CheckBox(std::string name);
Node Switch(std::string name, std::string key = {}, std::string icon = {});
Node Tab(std::string name, std::string key = {}, std::string icon = {});

// Text fields. Set `faulty` for a red rim, and say in words what is wrong.
Node Field(std::string name, std::string placeholderKey = {}, engine::TextRules rules = {});
Node NumberField(std::string name, int digits);
Node TextArea(std::string name, std::string placeholderKey = {}, int limit = 0);
// For a view that shows the letters itself, and gives it the focus.
Node UnseenField(std::string name, engine::TextRules rules);

// A ScrollView in a well. Its bar stands beside it, while there is more than fits.
Node List(std::string name, Node content);
// The bar alone, as one more child of a plain Scroll.
Node ScrollBar();
// A flat row for a list. To make it a toggle, say .With<Toggle>().With<Face>(kCardFace).
Node Card(std::string name, Nodes children);
Node DropdownRow(std::string name);
// Both are a Slider.
Node SliderBar(std::string name, engine::SliderSettings settings = {});
Node ProgressBar(std::string name);
// Its child "Fill" is a Picture that starts empty, and fills clockwise from the top.
Node ProgressRing(std::string name, Color color);

// Dialogs: a backdrop, then a sheet in the middle. The sheet is a column, and on an upright screen as wide as that.
Node Backdrop(std::string name);
Node Sheet(std::string name, float width, Nodes children);
// With a seal on its upper edge.
Node Sheet(std::string name, float width, Node seal, Nodes children);
Node Seal(std::string icon, Color color);
Node PictureSeal(std::string picture, float size = 120);
// The answers of a dialog: side by side, and on an upright screen one below the other.
Node ButtonRow(std::string name, Nodes buttons);

// Things to look at.
Node Sign(std::string name, std::string icon, float size, Color color = kCalm);
// A pale sign on a coloured disc.
Node Disc(std::string name, std::string icon, Color color);
Node Badge(std::string name, std::string key = {});
Node NamePlate(std::string name);
// A bubble with a tail below.
Node Speech(std::string name, const TextStyle& style, std::string key = {});
Node Rule(std::string name);

// Turns where the button was. When the whole screen waits, that is for a SpinnerView to say.
Node Wheel(std::string name);

}  // namespace framework::kit
