#include "engine/core/Geometry.h"

#include <fmt/core.h>

#include <ostream>

namespace engine {

std::ostream& operator<<(std::ostream& out, Vector2 vector) {
    return out << fmt::format("({}, {})", vector.x, vector.y);
}

std::ostream& operator<<(std::ostream& out, Vector3 vector) {
    return out << fmt::format("({}, {}, {})", vector.x, vector.y, vector.z);
}

std::ostream& operator<<(std::ostream& out, const Rect& rect) {
    return out << fmt::format("({}, {}, {} x {})", rect.x, rect.y, rect.width, rect.height);
}

}  // namespace engine
