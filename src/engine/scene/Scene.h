#pragma once

#include <memory>
#include <string>

#include "engine/scene/Ref.h"

namespace engine {

class Container;
class SceneObject;

// A loaded scene: a name, the objects that go with it, and perhaps a container that serves their components.
// The engine ticks that container once a frame and disposes it after the objects have gone.
class Scene final : public Mortal {
public:
    explicit Scene(std::string name) : m_Name(std::move(name)) {}

    const std::string& Name() const { return m_Name; }
    // False while its builder runs; components wait for that to end.
    bool IsBuilt() const { return m_Built; }
    const std::shared_ptr<Container>& GetContainer() const { return m_Container; }
    // Its own, else that of the kept scene, else none.
    Container* FindContainer() const;

    SceneObject& CreateObject(std::string name);
    void SetContainer(std::shared_ptr<Container> container) { m_Container = std::move(container); }

private:
    friend class Scenes;

    std::string m_Name;
    std::shared_ptr<Container> m_Container;
    bool m_Built = false;
};

}  // namespace engine
