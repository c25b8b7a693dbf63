#pragma once

#include <string>
#include <string_view>

namespace levels {

// Reads the text files of one bundle, by name without extension.
class IFileLoader {
public:
    virtual ~IFileLoader() = default;

    // Raises an error when there is no such file.
    virtual std::string ReadFileText(std::string_view fileName) const = 0;
};

// A bundle that is a folder among the resources.
class ResourceFileLoader final : public IFileLoader {
public:
    explicit ResourceFileLoader(std::string_view folder) : m_Folder(folder) {}

    std::string ReadFileText(std::string_view fileName) const override;

private:
    std::string m_Folder;
};

}  // namespace levels
