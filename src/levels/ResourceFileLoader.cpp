/*
 * Joins the bundle's folder and a file name into a resource path, and turns a missing text into a
 * FileNotFoundError.
 */
#include "levels/ResourceFileLoader.h"

#include "engine/core/Errors.h"
#include "engine/core/Resources.h"

namespace levels {

std::string ResourceFileLoader::ReadFileText(std::string_view fileName) const {
    const std::string path = m_Folder + "/" + std::string(fileName);
    auto text = engine::Resources::LoadText(path);
    return text ? std::move(*text) : throw engine::FileNotFoundError("There is no file " + path);
}

}  // namespace levels
