#include "engine/core/CompositeFormat.h"

#include <charconv>
#include <optional>

namespace engine {
namespace {

struct Placeholder {
    std::size_t index = 0;
    std::size_t length = 0;
};

std::optional<Placeholder> LeadingPlaceholder(std::string_view text) {
    if (!text.starts_with('{')) return std::nullopt;
    Placeholder placeholder;
    const auto [next, error] = std::from_chars(text.data() + 1, text.data() + text.size(), placeholder.index);
    placeholder.length = static_cast<std::size_t>(next - text.data()) + 1;
    if (error != std::errc{} || !text.substr(placeholder.length - 1).starts_with('}')) return std::nullopt;
    return placeholder;
}

}  // namespace

std::string FillPlaceholders(std::string_view format, std::span<const std::string> arguments) {
    std::string result;
    result.reserve(format.size());
    while (!format.empty()) {
        const auto placeholder = LeadingPlaceholder(format);
        if (placeholder && placeholder->index < arguments.size()) {
            result += arguments[placeholder->index];
            format.remove_prefix(placeholder->length);
        } else {
            result += format.front();
            format.remove_prefix(format.starts_with("{{") || format.starts_with("}}") ? 2 : 1);
        }
    }
    return result;
}

}  // namespace engine
