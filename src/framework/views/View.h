#pragma once

#include <vector>

#include "engine/canvas/Node.h"
#include "framework/views/IView.h"

namespace framework {

// A screen, a dialog or a piece of one: it describes its objects in Tree(), and is shown and hidden as a whole.
// How that looks is up to the handlers on its object; without any, its root is simply switched on and off.
// Left alone it starts visible. Until it has started, SetVisible only says how it will start.
class View : public ViewHandler, public virtual IView, public IViewInitializer {
public:
    enum class Starts { Visible, Hidden };

    explicit View(Starts starts = Starts::Visible) : m_Visible(starts == Starts::Visible) {}

    // For ui::Embed. It asks no service and decides nothing. Left alone it is an empty rectangle.
    virtual engine::ui::Node Tree();

    bool Visible() const override { return m_Visible; }
    engine::Event<IView&>& OnVisibleChange() override { return m_OnVisibilityChange; }
    bool IsInitialized() const { return m_Initialized; }
    bool IsInvisibleOnStart() const { return m_InvisibleOnStart; }

    void SetVisible(bool visible) override;
    engine::Task<> SetVisibleAsync(bool visible) override;
    // Wins over a SetVisible that came before the start.
    void SetInvisibleOnStart(bool invisible) { m_InvisibleOnStart = invisible; }
    // What is switched on and off, instead of its own object.
    void SetRoot(engine::SceneObject& root) { m_Root = root; }
    // Finds its handlers, and is shown or hidden at once. The start does this, unless somebody was earlier.
    void Initialize(bool visible) override;
    // Its own step, whose waits are kept; the handlers follow when it has ended. An override yields the base's too.
    engine::Routine SetVisibleAnimation(bool visible) override;

protected:
    // An override calls this first.
    void Start() override;

private:
    void ChangeVisibility(bool visible);
    void SwitchRoot(bool on);
    engine::Routine PlaySequence();

    engine::Event<IView&> m_OnVisibilityChange;
    engine::Ref<engine::SceneObject> m_Root;
    std::vector<engine::Ref<ViewHandler>> m_Handlers;
    bool m_Visible;
    bool m_InvisibleOnStart = false;
    bool m_Initialized = false;
};

// A step for the node of a view: Embed<Menu>("Menu").Do(InvisibleOnStart)
void InvisibleOnStart(engine::SceneObject& object);

// What a field refers to. One that no Into has filled is a MissingObjectError with this message.
template <class T>
T& Required(const engine::Ref<T>& field, const char* message) {
    if (!field) throw engine::MissingObjectError(message);
    return *field;
}

}  // namespace framework
