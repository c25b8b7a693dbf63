#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

// A recipe for an object with its children and components, known by a path in any letter case.
//     const ObjectTemplate entry{"Effects/Halo", [](SceneObject& halo) { halo.AddComponent<Halo>(); }};
class ObjectTemplate {
public:
    using Builder = std::function<void(SceneObject&)>;

    ObjectTemplate(std::string path, Builder build);
    ObjectTemplate(const ObjectTemplate&) = delete;
    ~ObjectTemplate();

    const std::string& Path() const { return m_Path; }

    static bool Exists(std::string_view path);
    // A new object in the active scene, named for the path's last word. An unknown path gives none and a log line.
    // With a parent it is that one's last child from the start, and so is served by the container of that one's scene.
    static SceneObject* Instantiate(std::string_view path, SceneObject* parent = nullptr);

private:
    std::string m_Path;
    Builder m_Build;
};

}  // namespace engine
