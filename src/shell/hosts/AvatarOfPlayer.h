#pragma once

namespace engine {
class Container;
class Texture;
}  // namespace engine

namespace shell {

// The portrait of the child who plays, where the host knows one.
const engine::Texture* AvatarOfPlayer(engine::Container& services);

}  // namespace shell
