#include "backend/http/UrlUtility.h"

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/web/Url.h"

namespace backend {

std::string UrlUtility::Join(const std::vector<std::string>& parts) {
    return engine::Join(parts, "/");
}

std::string UrlUtility::Segment(std::string_view text) {
    if (text.empty() || text == "." || text == "..") {
        throw engine::ArgumentError("\"" + std::string(text) + "\" can't be a step of a path");
    }
    return engine::EscapeUrl(text);
}

}  // namespace backend
