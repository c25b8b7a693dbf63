/*
 * Keeps the tree of scene objects, their places in the world and their switches. Parent and child
 * links are plain pointers, which SetParent and LeaveParent keep in step on both sides. A change
 * to the tree or a switch raises the revisions up to the root through NoteChange, then Refresh
 * walks down and lets components catch up. Destroy marks and detaches at once, while Scenes frees
 * the memory later.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Anticlockwise: (1, 0) turned by 90 degrees becomes (0, 1), but for rounding.
Vector2 Turned(Vector2 vector, float degrees) {
    const float cos = std::cos(degrees * kDegToRad);
    const float sin = std::sin(degrees * kDegToRad);
    return {vector.x * cos - vector.y * sin, vector.x * sin + vector.y * cos};
}

// The first of `objects` that bears the path's first name and has the rest below it.
template <class Objects, class Accept>
SceneObject* FindPath(const Objects& objects, std::string_view path, Accept accept) {
    const auto slash = path.find('/');
    for (const auto& object : objects) {
        if (object->Name() == path.substr(0, slash)) {
            SceneObject* found = slash == std::string_view::npos ? &*object : object->FindChild(path.substr(slash + 1));
            // A match that lacks the rest of the path or isn't accepted doesn't end the search; a
            // later object of the same name gets its turn.
            if (found && !found->IsDestroyed() && accept(*found)) {
                return found;
            }
        }
    }
    return nullptr;
}

}  // namespace

SceneObject& SceneObject::Create(std::string name) {
    return Scenes::Active().CreateObject(std::move(name));
}

SceneObject* SceneObject::Find(std::string_view name) {
    return FindPath(Scenes::Objects(), name, [](const SceneObject& found) { return found.IsActiveInHierarchy(); });
}

int SceneObject::SiblingIndex() const {
    if (!m_Parent) {
        return 0;
    }
    const std::vector<SceneObject*>& siblings = m_Parent->m_Children;
    return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

SceneObject* SceneObject::FindChild(std::string_view name) const {
    return FindPath(m_Children, name, [](const SceneObject&) { return true; });
}

bool SceneObject::IsActiveInHierarchy() const {
    // The chain ends at the scene, so one ancestor that is off, or a scene still being built,
    // keeps everything below inactive.
    return m_Active && (m_Parent ? m_Parent->IsActiveInHierarchy() : m_Scene->IsBuilt());
}

Vector3 SceneObject::Position() const {
    return TransformPoint({});
}

Vector3 SceneObject::WorldScale() const {
    const Vector3 outer = m_Parent ? m_Parent->WorldScale() : Vector3{1, 1, 1};
    return {outer.x * m_LocalScale.x, outer.y * m_LocalScale.y, outer.z * m_LocalScale.z};
}

float SceneObject::Rotation() const {
    return m_LocalRotation + (m_Parent ? m_Parent->Rotation() : 0);
}

Vector3 SceneObject::TransformPoint(Vector3 local) const {
    // Scale, then turn, then shift. With scale 2, rotation 90 and position (10, 0), the point (1,
    // 0) goes through (2, 0) and (0, 2) to (10, 2).
    const Vector2 flat = Turned(Scale(local.XY(), m_LocalScale.XY()), m_LocalRotation);
    const Vector3 inParent = m_LocalPosition + Vector3{flat.x, flat.y, local.z * m_LocalScale.z};
    return m_Parent ? m_Parent->TransformPoint(inParent) : inParent;
}

SceneObject& SceneObject::CreateChild(std::string name) {
    SceneObject& child = m_Scene->CreateObject(std::move(name));
    child.SetParent(this);
    return child;
}

void SceneObject::SetParent(SceneObject* parent) {
    if (IsDestroyed()) {
        return;
    }
    // Checked before anything changes, so a throw leaves the tree as it was. The walk starts at
    // the parent itself, which also catches an object given as its own parent.
    for (const SceneObject* above = parent; above; above = above->m_Parent) {
        if (above == this) {
            throw ArgumentError(m_Name + " cannot become its own descendant");
        }
    }
    LeaveParent();
    m_Parent = parent;
    if (parent) {
        parent->m_Children.push_back(this);
        // LeaveParent has told the old ancestors; this tells the new ones.
        NoteChange();
        MoveTo(*parent->m_Scene);
        // A destroyed parent has already passed its destruction on to its children, so a latecomer
        // must be destroyed here.
        if (parent->IsDestroyed()) {
            Destroy();
        }
    }
    Refresh();
}

void SceneObject::SetSiblingIndex(int index) {
    if (m_Parent) {
        std::vector<SceneObject*>& siblings = m_Parent->m_Children;
        // Taken out first, so the index counts among the others: of three children, index 9 is
        // clamped to 2, the end.
        std::erase(siblings, this);
        siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
        NoteChange();
    }
}

void SceneObject::SetActive(bool active) {
    if (std::exchange(m_Active, active) != active) {
        NoteChange();
    }
    Refresh();
}

void SceneObject::SetPosition(Vector3 world) {
    if (!m_Parent) {
        m_LocalPosition = world;
        return;
    }
    // Undoes the parent's transform in reverse order. With the parent at (10, 0), scale 2 and
    // rotation 90, the world point (10, 4) gives the offset (0, 4), turned back (4, 0), and the
    // local place (2, 0).
    const Vector3 offset = world - m_Parent->Position();
    const Vector3 scale = m_Parent->WorldScale();
    const Vector2 flat = Turned(offset.XY(), -m_Parent->Rotation());
    m_LocalPosition = {DivideOr(flat.x, scale.x, 0), DivideOr(flat.y, scale.y, 0), DivideOr(offset.z, scale.z, 0)};
}

void SceneObject::KeepAcrossScenes() {
    // The local place stays as it is, so an object that leaves a shifted parent moves in the
    // world.
    LeaveParent();
    MoveTo(Scenes::Kept());
    Refresh();
}

void SceneObject::Destroy() {
    MarkDestroyed();
    LeaveParent();
    Scenes::NoteDestruction();
    for (const auto& component : m_Components) {
        component->Destroy();
    }
    // Needs the copy: each child erases itself from m_Children as it leaves.
    for (SceneObject* child : Children()) {
        child->Destroy();
    }
}

void SceneObject::Attach(std::unique_ptr<Component> component, void (*injector)(Component&, Container&)) {
    Component& attached = *m_Components.emplace_back(std::move(component));
    attached.m_Object = this;
    attached.m_Injector = injector;
    NoteChange();
    // A component given to a destroyed object is never created, as Refresh passes over what is
    // destroyed.
    if (IsDestroyed()) {
        attached.Destroy();
    }
    attached.Refresh();
}

void SceneObject::Refresh() {
    // Hooks may add components and move children while these run.
    for (std::size_t i = 0; i < m_Components.size(); ++i) {
        m_Components[i]->Refresh();
    }
    for (SceneObject* child : Children()) {
        child->Refresh();
    }
}

void SceneObject::MoveTo(Scene& scene) {
    m_Scene = &scene;
    for (SceneObject* child : m_Children) {
        child->MoveTo(scene);
    }
}

void SceneObject::LeaveParent() {
    if (m_Parent) {
        // Must come before the link is cut, since NoteChange climbs through m_Parent to reach the
        // ancestors that lose the child.
        NoteChange();
        std::erase(std::exchange(m_Parent, nullptr)->m_Children, this);
    }
}

// A move under the same parent counts twice, so a different revision tells that something changed,
// not how often.
void SceneObject::NoteChange() {
    for (SceneObject* object = this; object; object = object->m_Parent) {
        ++object->m_Revision;
    }
}

}  // namespace engine
