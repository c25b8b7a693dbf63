/*
 * Converts colours and vectors to JSON objects with one number per component, and back. Decoding
 * wraps the object in a JSONRequest, which looks up one member at a time, puts a default in place
 * of an absent one and hands the result to AsFloat.
 */
#include "gui/util/JSONRequest.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace gui {

using namespace engine;

// A number is dumped to text first, so both kinds share one parser: 1.5 and " 1.5 " both give 1.5,
// while "abc" fails to parse and gives 0.
float JSONRequest::AsFloat(const std::string& name, const Json& value) {
    if (!value.is_number() && !value.is_string()) throw FormatError("Expected " + name + " of type float");
    return ParseFloat(Trim(value.is_string() ? value.get<std::string>() : value.dump())).value_or(0);
}

// The default stands in only for an absent member. One that is present but null is returned as
// null, which AsFloat then rejects with a FormatError.
Json JSONRequest::OptionalField(const std::string& name, const Json& defaultValue) const {
    return m_Data.contains(name) ? m_Data.at(name) : defaultValue;
}

float JSONRequest::OptionalFloatField(const std::string& name, float defaultValue) const {
    return AsFloat(name, OptionalField(name, defaultValue));
}

Json ColorExtensions::ToJson(Color color) {
    return {{"r", color.r}, {"g", color.g}, {"b", color.b}, {"a", color.a}};
}

Color ColorExtensions::DecodeJson(const Json& object) {
    const JSONRequest request(object);
    return {request.OptionalFloatField("r", 0), request.OptionalFloatField("g", 0), request.OptionalFloatField("b", 0),
            request.OptionalFloatField("a", 1)};
}

Json VectorExtensions::ToJson(Vector2 vector) {
    return {{"x", vector.x}, {"y", vector.y}};
}

Json VectorExtensions::ToJson(Vector3 vector) {
    return {{"x", vector.x}, {"y", vector.y}, {"z", vector.z}};
}

Vector2 VectorExtensions::DecodeJson(Vector2, const Json& object) {
    const JSONRequest request(object);
    return {request.OptionalFloatField("x", 0), request.OptionalFloatField("y", 0)};
}

Vector3 VectorExtensions::DecodeJson(Vector3, const Json& object) {
    // The empty Vector2 selects the two-component overload, so x and y follow the same rules in
    // both sizes.
    const Vector2 flat = DecodeJson(Vector2{}, object);
    return {flat.x, flat.y, JSONRequest(object).OptionalFloatField("z", 0)};
}

}  // namespace gui
