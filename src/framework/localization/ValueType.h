#pragma once

#include <any>
#include <string>
#include <string_view>

#include "engine/container/TypeId.h"
#include "engine/graphics/Font.h"

namespace engine {
class AudioClip;
class Texture;
}  // namespace engine

namespace framework {

// What can be localised, beside texts.
using SpriteValue = const engine::Texture*;
using AudioClipValue = const engine::AudioClip*;
using FontValue = const engine::Font*;
// A label on a canvas names only the face, and finds the size itself.
using RichTextFontValue = engine::FontFace;

// The name by which modules and the log know a kind of value.
template <class T>
inline constexpr std::string_view kValueName = engine::TypeName<T>();
template <>
inline constexpr std::string_view kValueName<std::string> = "String";
template <>
inline constexpr std::string_view kValueName<SpriteValue> = "Sprite";
template <>
inline constexpr std::string_view kValueName<AudioClipValue> = "AudioClip";
template <>
inline constexpr std::string_view kValueName<FontValue> = "Font";
template <>
inline constexpr std::string_view kValueName<RichTextFontValue> = "RichTextFont";

// Tells one kind of value from every other, and points to its name.
using ValueType = const std::string_view*;

template <class T>
constexpr ValueType ValueTypeOf() {
    return &kValueName<T>;
}

// A missing picture, sound or font is no value at all.
template <class T>
std::any Untyped(const T& value) {
    if constexpr (std::is_pointer_v<T>) {
        if (!value) return {};
    }
    return value;
}

}  // namespace framework
