#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/core/Record.h"

namespace framework {

// The part of a settings asset that the deployment knows: its name, for as long as it lives.
class SettingsAssetBase {
public:
    SettingsAssetBase(const SettingsAssetBase&) = delete;

    const std::string& Name() const { return m_Name; }
    // Reads this asset's part of a deployment and keeps nothing: for the errors and the unknown names.
    virtual void Check(const engine::Json& part, const engine::ReadOptions& options) const = 0;

protected:
    explicit SettingsAssetBase(std::string name);
    virtual ~SettingsAssetBase();

    void ApplyDeployment(engine::FieldTarget settings) const;

private:
    std::string m_Name;
};

// A named record of settings: the defaults of its struct, and over them what the deployment says under that name.
// Declare it once, outside any function, so that the deployment knows the name from the start.
//     const SettingsAsset<BackendSettings> backendSettings{"BackendSettings"};
template <engine::Record T>
class SettingsAsset final : public SettingsAssetBase {
public:
    // `defaults` is for an asset that differs from its struct, or has commands and templates to put in.
    explicit SettingsAsset(
        std::string name, std::function<T()> defaults = [] { return T{}; })
        : SettingsAssetBase(std::move(name)), m_Defaults(std::move(defaults)) {}

    // A fresh copy each time.
    T Load() const {
        T settings = m_Defaults();
        ApplyDeployment(engine::FieldTarget::Of(settings));
        return settings;
    }

private:
    void Check(const engine::Json& part, const engine::ReadOptions& options) const override {
        T settings{};
        engine::ReadJson(part, settings, options);
    }

    std::function<T()> m_Defaults;
};

}  // namespace framework
