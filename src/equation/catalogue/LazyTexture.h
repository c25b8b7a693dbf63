#pragma once

#include <string>
#include <utility>

namespace engine {
class Texture;
}

namespace equation {

// A picture known by its path, looked up on first use and remembered, also when it is missing.
// Reads as a `const engine::Texture*`. Making one loads nothing, so it may be a static.
class LazyTexture {
public:
    explicit LazyTexture(std::string path) : m_Path(std::move(path)) {}

    const engine::Texture* Get() const { return m_LoadedIn == s_Epoch ? m_Texture : Load(); }
    operator const engine::Texture*() const { return Get(); }
    const engine::Texture* operator->() const { return Get(); }

    // Makes every lazy texture look its picture up again.
    static void ForgetAll() { ++s_Epoch; }

private:
    const engine::Texture* Load() const;

    static inline unsigned s_Epoch = 1;

    std::string m_Path;
    mutable const engine::Texture* m_Texture = nullptr;
    mutable unsigned m_LoadedIn = 0;
};

}  // namespace equation
