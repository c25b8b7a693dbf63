#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "engine/core/Geometry.h"

namespace engine {

// A key that prints has the code of its character, letters in lower case: Key{'7'}.
// clang-format off
enum class Key {
    Backspace = '\b', Tab = '\t', Return = '\r', Escape = 27, Space = ' ', Delete = 127,
    A = 'a', B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Left = 128, Right, Up, Down, Home, End, Shift, Control, Alt,
    Other,
};
// clang-format on

struct PointerEvent {
    enum class Action { Press, Move, Release, Cancel };

    Action action = Action::Move;
    // Device pixels, y down, as a window reports them.
    Vector2 position;
    // Any number that tells this finger from the others.
    std::int64_t pointer = 0;
};

struct KeyEvent {
    enum class Action { Press, Repeat, Release };

    Action action = Action::Press;
    Key key = Key::Other;
};

struct TextEvent {
    std::string text;
};

// What an input method has so far; a TextEvent brings the finished text. Empty when it is given up.
struct CompositionEvent {
    std::string text;
};

struct WheelEvent {
    float notches = 0;
};

using InputEvent = std::variant<PointerEvent, KeyEvent, TextEvent, CompositionEvent, WheelEvent>;

// A key that went down or repeats, with what was held just then.
struct KeyStroke {
    Key key = Key::Other;
    bool shift = false;
    bool control = false;
};

using TypingEvent = std::variant<KeyStroke, TextEvent, CompositionEvent>;

}  // namespace engine
