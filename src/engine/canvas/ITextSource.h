#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Event.h"

namespace engine {

// Where the labels of a canvas look up their keys. It must outlive the canvases that it serves.
class ITextSource {
public:
    virtual ~ITextSource() = default;

    // In the present language; none for an unknown key.
    virtual std::optional<std::string> FindText(std::string_view key) const = 0;
    // Raised when the answers have changed.
    virtual Event<>& TextsChanged() = 0;
};

}  // namespace engine
