/*
 * Connects typing to SDL's clipboard and text input, and keeps a clipboard of its own while SDL's
 * video is not running. Having a place is what counts as typing: TypeAt sets it, StopTyping clears
 * it and IsTyping reads it.
 */
#include "engine/input/Keyboard.h"

#include <SDL.h>

#include <memory>
#include <optional>
#include <utility>

#include "engine/core/StaticReset.h"
#include "engine/graphics/Screen.h"

namespace engine {
namespace {

struct State {
    std::optional<Rect> place;
    std::string clipboard;
} state;

const StaticReset reset{[] { state = {}; }};

bool HasDesktop() {
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

bool Keyboard::IsTyping() {
    return state.place.has_value();
}

std::string Keyboard::Clipboard() {
    if (!HasDesktop()) return state.clipboard;
    // SDL hands over the string, which has to be given back with SDL_free.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Keyboard::TypeAt(const Rect& place) {
    // The place is stored even without a desktop, so IsTyping still works there. An unchanged
    // place stops here and spares SDL the call.
    if (std::exchange(state.place, place) == place || !HasDesktop()) return;
    const Rect inWindow = place.Moved(Screen::PlaceInWindow().Position());
    const SDL_Rect rect{RoundToInt(inWindow.x), RoundToInt(inWindow.y), RoundToInt(inWindow.width),
                        RoundToInt(inWindow.height)};
    SDL_SetTextInputRect(&rect);
}

void Keyboard::StopTyping() {
    // If nobody was typing, the input method is left alone.
    if (!std::exchange(state.place, std::nullopt) || !HasDesktop()) return;
    // It has to stay on: the fields of the immediate-mode GUI never ask for it.
    SDL_StopTextInput();
    SDL_StartTextInput();
}

void Keyboard::SetClipboard(const std::string& text) {
    if (HasDesktop()) {
        SDL_SetClipboardText(text.c_str());
    } else {
        state.clipboard = text;
    }
}

}  // namespace engine
