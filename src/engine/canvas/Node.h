#pragma once

#include <functional>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/canvas/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"

// The words in which a screen describes itself. docs/canvas.md shows them at work.
namespace engine::ui {

class Node;
using Nodes = std::vector<Node>;

// Builds the node as the parent's last child. It is switched off until all of it stands, so every Into is filled
// before any OnCreate. A step that fails raises an error that names the object, and leaves nothing behind.
SceneObject& Mount(const Node& node, SceneObject& parent);
// The same as a root of a scene.
SceneObject& Mount(const Node& node, Scene& scene);
// The same onto an object that is already there, such as a template's. It keeps its name.
void MountOn(const Node& node, SceneObject& object);

// A picture of an object and all below it: a plain value of a name, children and steps, which does nothing until it
// is mounted. Each word adds a step and answers the node, and a later word wins over an earlier one.
class Node {
public:
    using Step = std::function<void(SceneObject&)>;

    explicit Node(std::string name, Nodes children = {}, std::optional<Shape> only = {});

    const std::string& Name() const { return m_Name; }

    // Its place. Offsets run to the right and up.
    Node& At(Vector2 anchor, Vector2 offset = {});
    // After At, which puts it on the anchor.
    Node& Pivot(Vector2 pivot);
    Node& Offset(Vector2 offset);
    // Over all of the parent less these margins, whatever that one's arrangement and padding.
    Node& Fill(Insets margins = {});
    Node& Size(Length width, Length height) { return Width(width).Height(height); }
    Node& Width(Length width);
    Node& Height(Length height);
    Node& MinWidth(float width);
    Node& MinHeight(float height);
    Node& MaxWidth(Length width);
    Node& MaxHeight(Length height);
    Node& Grow(float weight = 1);
    Node& Aspect(float widthOverHeight);
    Node& Absent();
    // How it places its children.
    Node& AsRow(const Layout& layout = {}) { return Arrange(Arrangement::Row, layout); }
    Node& AsColumn(const Layout& layout = {}) { return Arrange(Arrangement::Column, layout); }
    Node& AsGrid(const Layout& layout) { return Arrange(Arrangement::Grid, layout); }
    Node& Padding(Insets padding);
    Node& Gap(float gap);
    Node& Place(std::function<void(Placement&)> change);
    // The words above for one shape of the screen: .Size(88, 88).Or(Upright().Size(60, 60))
    Node& Or(const Node& inOneShape);

    // Its look. A plate is a picture behind its children.
    Node& Plate(const PictureStyle& style);
    Node& Cover();
    // Of its picture or its text.
    Node& Tint(Color color);
    // Of its text, or else of its children.
    Node& Align(Vector2 point);
    // Gives it a CanvasGroup.
    Node& Alpha(float alpha);
    Node& Scaled(float scale);
    Node& Turned(float degrees);
    Node& Clipped();
    Node& Hidden();
    // The pointer goes through it and all below it.
    Node& PassThrough();

    // Of its text; see Label.
    Node& BestFit(float minSize, float maxSize);
    Node& Ellipsis();
    Node& Rich();
    // Words that are the same in every language, for its own text or the first below it.
    Node& Says(std::string text);

    // Makes it a Button, if it is none yet. The event must live as long as the object: a member of its view.
    Node& Clickable();
    Node& OnClick(Event<>& event);
    Node& OnClick(std::function<void()> handler);
    // Of its controls; see Control::MarkAsSurface.
    Node& Surface();
    // How its Button or Toggle shows its state.
    Node& Look(std::function<void(SceneObject&, ControlState)> show);
    // Called with the screen's shape at once and at each change, for what Or cannot say: another picture.
    Node& OnShape(std::function<void(SceneObject&, Shape)> adapt);
    // Gives it an Animator, if it has none yet, with this clip.
    Node& Animate(std::string name, AnimationClip clip);

    // More children, in front of those that it has.
    Node& Add(Nodes children);
    // A step before its children are built, and one after.
    Node& Do(Step step);
    Node& Then(Step step);

    template <std::derived_from<Component> T, class... Arguments>
    Node& With(Arguments... arguments) {
        return Do([=](SceneObject& object) { object.AddComponent<T>(arguments...); });
    }

    // Hands over a component when all below stands: .Set<Slider>([](Slider& slider) { slider.SetRange(0, 5); })
    // A path leads to a child's instead.
    template <class T>
    Node& Set(std::function<void(T&)> set, std::string path = {}) {
        return Then([set = std::move(set), path = std::move(path)](SceneObject& object) { set(Get<T>(object, path)); });
    }

    // Fills the reference with the object, or with its component of that class.
    template <class T>
    Node& Into(Ref<T>& reference, std::string path = {}) {
        return Set<T>([&reference](T& found) { reference = found; }, std::move(path));
    }

    // Appends to the list.
    template <class T>
    Node& Into(std::vector<Ref<T>>& references) {
        return Set<T>([&references](T& found) { references.emplace_back(found); });
    }

    // Raises a MissingObjectError that names what is missing, and where.
    template <class T>
    static T& Get(SceneObject& object, std::string_view path = {}) {
        SceneObject& holder = Below(object, path);
        if constexpr (std::same_as<T, SceneObject>) {
            return holder;
        } else {
            T* const component = holder.GetComponent<T>();
            if (!component) FailFor(holder, typeid(T));
            return *component;
        }
    }

    // Runs the steps and builds the children, and switches nothing on.
    void BuildOn(SceneObject& object) const;

private:
    static SceneObject& Below(SceneObject& object, std::string_view path);
    [[noreturn]] static void FailFor(const SceneObject& object, const std::type_info& missing);

    Node& Arrange(Arrangement arrangement, const Layout& layout);

    std::string m_Name;
    Nodes m_Children;
    std::optional<Shape> m_Only;
    std::vector<Step> m_Steps;
    std::vector<Step> m_LastSteps;
};

// The top of a screen: a Canvas at one of the depths that Canvas.h lists.
Node Layer(std::string name, int depth, Nodes children = {});
// Children over each other, the later ones in front.
Node Stack(std::string name, Nodes children = {});
Node Row(std::string name, const Layout& layout = {}, Nodes children = {});
Node Column(std::string name, const Layout& layout = {}, Nodes children = {});
Node Grid(std::string name, const Layout& layout, Nodes children = {});
// A ScrollView round a content that is as long as it wants. It asks for that length too, but does with any less.
// Its padding lies outside the cut; a Scrollbar is added as one more child.
Node Scroll(std::string name, Node content, Axis axis = Axis::Vertical);
// A SnapList, which the code fills.
Node Carousel(std::string name);
// Takes what is left of a row or a column.
Node Spacer();
// Shows the text of a key; without one, what the code will set.
Node Text(std::string name, const TextStyle& style, std::string key = {});
// A picture that keeps its shape; without a path, the one that the code will set.
Node Icon(std::string name, std::string path = {});
// For Node::Or.
Node Wide();
Node Upright();

// An object with a component that describes it in its own Tree(), such as a view. Words that follow win over those.
template <std::derived_from<Component> T, class... Arguments>
Node Embed(std::string name, Arguments... arguments) {
    return Node(std::move(name)).Do([=](SceneObject& object) {
        object.AddComponent<T>(arguments...).Tree().BuildOn(object);
    });
}

// "Canvas/Dialog/Ok", for messages.
std::string PathOf(const SceneObject& object);

}  // namespace engine::ui
