/*
 * Records what a screen should look like as lists of steps, and replays them on scene objects when
 * a node is mounted. Words append to one of two lists: BuildOn runs the first, then builds the
 * children in order, then runs the second. Words that create components or place the object
 * therefore belong in the first, and words that need finished components or children in the
 * second. Mounting keeps the object switched off during all this, and an exception from a step
 * ends the build.
 */
#include "engine/canvas/Node.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/SnapList.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/StartsHidden.h"

namespace engine::ui {
namespace {

// Lets a word be repeated without adding a second component. With only the object as its parameter
// it can also serve as a step itself.
template <class T>
T& Ensure(SceneObject& object) {
    T* const present = object.GetComponent<T>();
    return present ? *present : object.AddComponent<T>();
}

// A change of shape always causes a layout, and what is changed in answer is laid out before anything is drawn.
class ShapeWatcher : public Widget {
public:
    // The handler is kept for the life of the component, so what it captures must live as long.
    explicit ShapeWatcher(std::function<void(SceneObject&, Shape)> adapt) : m_Adapt(std::move(adapt)) {}

    void OnLaidOut() override {
        const Shape shape = GetRect().GetShape();
        // The shape is stored before the call, so a layout that the handler sets off finds no
        // change and doesn't call it again. At first `m_Shape` is empty and differs from any
        // shape, which gives the call at the start.
        if (std::exchange(m_Shape, shape) != shape) m_Adapt(Object(), shape);
    }

private:
    std::function<void(SceneObject&, Shape)> m_Adapt;
    std::optional<Shape> m_Shape;
};

SceneObject& MountOrDestroy(const Node& node, SceneObject& object) {
    try {
        MountOn(node, object);
    } catch (...) {
        // The object was created for this mount alone, so a failure takes it away with all that
        // was built below it, and the caller still gets the error.
        object.Destroy();
        throw;
    }
    return object;
}

}  // namespace

SceneObject& Mount(const Node& node, SceneObject& parent) {
    return MountOrDestroy(node, parent.CreateChild(node.Name()));
}

SceneObject& Mount(const Node& node, Scene& scene) {
    return MountOrDestroy(node, scene.CreateObject(node.Name()));
}

// If a step throws, the last line isn't reached and the object stays switched off. Mount then
// destroys it; whoever calls this directly still has it.
void MountOn(const Node& node, SceneObject& object) {
    const bool wasActive = object.IsActiveSelf();
    object.SetActive(false);
    node.BuildOn(object);
    // An object that was off before stays off. The marker is needed because Hidden's own
    // SetActive(false) has run by now and would be undone here.
    object.SetActive(wasActive && !object.GetComponent<StartsHidden>());
}

Node::Node(std::string name, Nodes children, std::optional<Shape> only)
    : m_Name(std::move(name)), m_Children(std::move(children)), m_Only(only) {}

// Sets pivot and offset as well, so a Pivot or an Offset spoken before it is lost, even if no
// offset is passed.
Node& Node::At(Vector2 anchor, Vector2 offset) {
    return Place([=](Placement& placement) { placement.anchor = anchor; }).Pivot(anchor).Offset(offset);
}

Node& Node::Pivot(Vector2 pivot) {
    return Place([=](Placement& placement) { placement.pivot = pivot; });
}

Node& Node::Offset(Vector2 offset) {
    return Place([=](Placement& placement) { placement.offset = offset; });
}

// Uneven margins shift the centre: with 30 on the left and 10 on the right, a parent 200 wide
// gives a width of 160 and an offset of 10, so it reaches from 30 to 190. Offsets run up, hence
// bottom less top.
Node& Node::Fill(Insets margins) {
    return At(kCenter, Vector2{margins.left - margins.right, margins.bottom - margins.top} / 2)
        .Size(kAll - margins.Total().x, kAll - margins.Total().y);
}

Node& Node::Width(Length width) {
    return Place([=](Placement& placement) { placement.width.length = width; });
}

Node& Node::Height(Length height) {
    return Place([=](Placement& placement) { placement.height.length = height; });
}

Node& Node::MinWidth(float width) {
    return Place([=](Placement& placement) { placement.width.min = width; });
}

Node& Node::MinHeight(float height) {
    return Place([=](Placement& placement) { placement.height.min = height; });
}

Node& Node::MaxWidth(Length width) {
    return Place([=](Placement& placement) { placement.width.max = width; });
}

Node& Node::MaxHeight(Length height) {
    return Place([=](Placement& placement) { placement.height.max = height; });
}

Node& Node::Grow(float weight) {
    return Place([=](Placement& placement) { placement.grow = weight; });
}

Node& Node::Aspect(float widthOverHeight) {
    return Place([=](Placement& placement) { placement.aspect = widthOverHeight; });
}

Node& Node::Absent() {
    return Place([](Placement& placement) { placement.absent = true; });
}

Node& Node::Padding(Insets padding) {
    return Place([=](Placement& placement) { placement.layout.padding = padding; });
}

Node& Node::Gap(float gap) {
    return Place([=](Placement& placement) { placement.layout.gap = gap; });
}

// Replaces the whole layout, so Gap, Padding and Align have to come after AsRow, AsColumn or
// AsGrid.
Node& Node::Arrange(Arrangement arrangement, const Layout& layout) {
    return Place([=](Placement& placement) {
        placement.arrangement = arrangement;
        placement.layout = layout;
    });
}

// The shape is copied into the step when the word is spoken, so the step still applies to that
// shape alone after Or has moved it to another node.
Node& Node::Place(std::function<void(Placement&)> change) {
    return Do([change = std::move(change), only = m_Only](SceneObject& object) {
        CanvasRect::Of(object).Place(change, only);
    });
}

// Takes over the first list only: children and Then steps of the other node are dropped. Steps
// that don't go through Place run whatever the shape is.
Node& Node::Or(const Node& inOneShape) {
    m_Steps.insert(m_Steps.end(), inOneShape.m_Steps.begin(), inOneShape.m_Steps.end());
    return *this;
}

Node& Node::Plate(const PictureStyle& style) {
    // The step holds its own copy of the path and builds the style round that, so the caller's
    // text may be gone by the time of mounting.
    return Do([style, path = std::string(style.path)](SceneObject& object) {
        Ensure<Picture>(object).SetStyle({path, style.border, style.tint});
    });
}

Node& Node::Cover() {
    return Set<Picture>([](Picture& picture) { picture.SetFit(PictureFit::Cover); });
}

// Runs after the first list, so a Plate spoken later doesn't undo the color. A text goes before a
// picture; with neither, Get raises the error.
Node& Node::Tint(Color color) {
    return Then([color](SceneObject& object) {
        if (Label* label = object.GetComponent<Label>()) return label->SetColor(color);
        Get<Picture>(object).color = color;
    });
}

Node& Node::Align(Vector2 point) {
    // Unlike Tint this is an early step: it sees a Label only if an earlier step has added it, as
    // Text does. The style is changed in a copy to keep its other values.
    return Place([point](Placement& placement) { placement.layout.align = point; }).Do([point](SceneObject& object) {
        if (Label* label = object.GetComponent<Label>()) {
            TextStyle style = label->Style();
            style.align = point;
            label->SetStyle(style);
        }
    });
}

Node& Node::Alpha(float alpha) {
    return Do([alpha](SceneObject& object) { Ensure<CanvasGroup>(object).alpha = alpha; });
}

Node& Node::Scaled(float scale) {
    return Do([scale](SceneObject& object) { object.m_LocalScale = {scale, scale, 1}; });
}

Node& Node::Turned(float degrees) {
    return Do([degrees](SceneObject& object) { object.m_LocalRotation = degrees; });
}

Node& Node::Clipped() {
    return Do(Ensure<Clip>);
}

// The marker speaks to MountOn, which sets the state of the topmost object at the end. For an
// object further down, BuildOn leaves the state that is set here.
Node& Node::Hidden() {
    return Do(Ensure<StartsHidden>).Do([](SceneObject& object) { object.SetActive(false); });
}

Node& Node::PassThrough() {
    return Do([](SceneObject& object) { Ensure<CanvasGroup>(object).blocksRaycasts = false; });
}

Node& Node::BestFit(float minSize, float maxSize) {
    return Set<Label>([=](Label& label) { label.SetBestFit(minSize, maxSize); });
}

Node& Node::Ellipsis() {
    return Set<Label>([](Label& label) { label.SetEllipsis(true); });
}

Node& Node::Rich() {
    return Set<Label>([](Label& label) { label.SetRich(true); });
}

Node& Node::Says(std::string text) {
    return Then([text](SceneObject& object) {
        Label* const label = object.GetComponentInChildren<Label>();
        (label ? *label : Get<Label>(object)).SetText(text);
    });
}

Node& Node::Clickable() {
    return Do(Ensure<Button>);
}

Node& Node::OnClick(Event<>& event) {
    return OnClick([&event] { event(); });
}

// The Button is ensured early and the handler added late, so it is there by then. Further handlers
// add to the earlier ones and don't replace them.
Node& Node::OnClick(std::function<void()> handler) {
    return Clickable().Set<Button>([handler](Button& button) { button.onClick.Add(button, handler); });
}

// An object without controls passes without an error, unlike with Set.
Node& Node::Surface() {
    return Then([](SceneObject& object) {
        for (Control* control : object.GetComponents<Control>()) control->MarkAsSurface();
    });
}

Node& Node::Look(std::function<void(SceneObject&, ControlState)> show) {
    return Set<Pressable>([show](Pressable& control) {
        // The control is captured by reference in its own event, so the handler doesn't outlive
        // it.
        control.onStateShown.Add(control, [show, &control](ControlState state) { show(control.Object(), state); });
    });
}

// Each use adds a watcher of its own, so several handlers can stand side by side.
Node& Node::OnShape(std::function<void(SceneObject&, Shape)> adapt) {
    return With<ShapeWatcher>(std::move(adapt));
}

Node& Node::Animate(std::string name, AnimationClip clip) {
    return Do([name, clip](SceneObject& object) { Ensure<Animator>(object).Add(name, clip); });
}

Node& Node::Add(Nodes children) {
    std::ranges::move(children, std::back_inserter(m_Children));
    return *this;
}

Node& Node::Do(Step step) {
    m_Steps.push_back(std::move(step));
    return *this;
}

Node& Node::Then(Step step) {
    m_LastSteps.push_back(std::move(step));
    return *this;
}

// Leaves the node unchanged, so one node can be mounted many times. The late steps of a child run
// before those of its parent, which can thus rely on finished children.
void Node::BuildOn(SceneObject& object) const {
    // The result is dropped; the call is there so that the object has its rectangle even if no
    // word places it.
    CanvasRect::Of(object);
    for (const Step& step : m_Steps) step(object);
    for (const Node& child : m_Children) child.BuildOn(object.CreateChild(child.m_Name));
    for (const Step& step : m_LastSteps) step(object);
}

// An empty path means the object itself. The reference is valid whenever this returns, because a
// missing child raises an error.
SceneObject& Node::Below(SceneObject& object, std::string_view path) {
    SceneObject* const found = path.empty() ? &object : object.FindChild(path);
    if (!found) throw MissingObjectError(PathOf(object) + " has no child " + std::string(path));
    return *found;
}

void Node::FailFor(const SceneObject& object, const std::type_info& missing) {
    throw MissingObjectError(PathOf(object) + " has no " + TypeName(missing));
}

Node Layer(std::string name, int depth, Nodes children) {
    return Node(std::move(name), std::move(children)).With<Canvas>(depth);
}

Node Stack(std::string name, Nodes children) {
    return Node(std::move(name), std::move(children));
}

Node Row(std::string name, const Layout& layout, Nodes children) {
    // AsRow answers a reference, so without the move the children and steps would be copied into
    // the result.
    return std::move(Node(std::move(name), std::move(children)).AsRow(layout));
}

Node Column(std::string name, const Layout& layout, Nodes children) {
    return std::move(Node(std::move(name), std::move(children)).AsColumn(layout));
}

Node Grid(std::string name, const Layout& layout, Nodes children) {
    return std::move(Node(std::move(name), std::move(children)).AsGrid(layout));
}

Node Scroll(std::string name, Node content, Axis axis) {
    // The viewport carries the scrolling mark, with which the layout lets it shrink to nothing and
    // gives the content its wanted length. The outer node has the ScrollView, so words added to
    // the result, such as Padding, act outside the clipped part.
    Node viewport = Node("Viewport", {std::move(content)}).Clipped().Place([axis](Placement& placement) {
        placement.Along(axis).scrolls = true;
    });
    return Node(std::move(name), {std::move(viewport)}).With<ScrollView>(axis);
}

Node Carousel(std::string name) {
    return Node(std::move(name), {Node("Viewport", {Node("Content")}).Clipped()}).With<SnapList>();
}

// Several share by weight: on both sides of a child of 100 in a row of 300 without gaps, each gets
// 100.
Node Spacer() {
    return Node("Spacer").Grow();
}

Node Text(std::string name, const TextStyle& style, std::string key) {
    // An early step, so that Align, BestFit and the other words that follow find the Label.
    return Node(std::move(name)).Do([style, key](SceneObject& object) {
        object.AddComponent<Label>(style).SetKey(key);
    });
}

Node Icon(std::string name, std::string path) {
    return Node(std::move(name)).Do([path](SceneObject& object) {
        object.AddComponent<Picture>(PictureStyle{}, PictureFit::Contain).SetPicture(path);
    });
}

// Made to be passed to Or, which reads its steps alone, so the empty name never reaches an object.
Node Wide() {
    return Node("", {}, Shape::Wide);
}

Node Upright() {
    return Node("", {}, Shape::Upright);
}

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

}  // namespace engine::ui
