#pragma once

#include <string>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/core/JsonFwd.h"

// Colours and vectors as JSON objects, read leniently: for files that designers write by hand. Our level files have a
// stricter reader, and nothing else in the program is such a file.
namespace gui {

// Reads the members of one object, which must outlive it.
class JSONRequest {
public:
    explicit JSONRequest(const engine::Json& data) : m_Data(data) {}

    // A number, or a text that spells one; any other text is 0, and any other kind a FormatError.
    static float AsFloat(const std::string& name, const engine::Json& value);

    engine::Json OptionalField(const std::string& name, const engine::Json& defaultValue) const;
    float OptionalFloatField(const std::string& name, float defaultValue) const;

private:
    const engine::Json& m_Data;
};

namespace ColorExtensions {

engine::Json ToJson(engine::Color color);
// What is missing is taken from opaque black.
engine::Color DecodeJson(const engine::Json& object);

}  // namespace ColorExtensions

namespace VectorExtensions {

engine::Json ToJson(engine::Vector2 vector);
engine::Json ToJson(engine::Vector3 vector);
// What is missing is 0. The first argument only says which of the two is wanted.
engine::Vector2 DecodeJson(engine::Vector2, const engine::Json& object);
engine::Vector3 DecodeJson(engine::Vector3, const engine::Json& object);

}  // namespace VectorExtensions
}  // namespace gui
