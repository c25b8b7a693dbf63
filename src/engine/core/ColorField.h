#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Record.h"

namespace engine {

// From "#2f66b3", "#26b", the same with an alpha at the end, or a name such as "navy"; in any letter case.
std::optional<Color> ParseColor(std::string_view text);

// In a record, a colour is such a text.
template <>
struct FieldKind<Color> {
    static void Read(const FieldReader& in, Color& value);
    static void Write(FieldWriter& out, const Color& value);
};

}  // namespace engine
