#pragma once

#include "engine/core/Secret.h"
#include "engine/os/JavaBridge.h"
#include "engine/os/SecretStore.h"

namespace hub {

// Where the device keeps the accounts that the maker's apps share. It moves the whole list as one text.
class ISharedLoginStorage {
public:
    virtual ~ISharedLoginStorage() = default;

    // Empty when there is none.
    virtual engine::Secret GetUsersListJson() = 0;
    virtual void SetUsersListJson(const engine::Secret& json) = 0;
    // Whether a program that ends now leaves the last one that was set.
    virtual bool IsKept() const { return true; }
};

// On Android, a Java class that all of those apps bring along. What Java throws reaches the caller.
class SharedLoginStorage final : public ISharedLoginStorage {
public:
    explicit SharedLoginStorage(engine::JavaBridge& java) : m_Java(java) {}

    engine::Secret GetUsersListJson() override {
        const engine::JavaValue json = Plugin()->Call("GetUsersListJson", {m_Java.CurrentActivity()});
        const auto* text = std::get_if<std::string>(&json);
        return engine::Secret(text ? *text : "");
    }
    void SetUsersListJson(const engine::Secret& json) override {
        Plugin()->Call("SetUsersListJson", {m_Java.CurrentActivity(), json.Reveal()});
    }

private:
    engine::JavaObjectPtr Plugin() const {
        return m_Java.Class("com.tovari.sharedlogin.TovariSharedLoginStorage")->CallForObject("getInstance");
    }

    engine::JavaBridge& m_Java;
};

// On a desktop, the user's secret store.
class DesktopSharedLoginStorage final : public ISharedLoginStorage {
public:
    static constexpr char kName[] = "TovariSharedLogin";

    // The store must outlive it.
    explicit DesktopSharedLoginStorage(engine::ISecretStore& secrets) : m_Secrets(secrets) {}

    engine::Secret GetUsersListJson() override { return m_Secrets.Get(kName); }
    void SetUsersListJson(const engine::Secret& json) override { m_Secrets.Set(kName, json); }
    bool IsKept() const override { return m_Secrets.IsKept(kName); }

private:
    engine::ISecretStore& m_Secrets;
};

// In memory, and only for this app.
class SharedLoginStorageStub final : public ISharedLoginStorage {
public:
    explicit SharedLoginStorageStub(engine::Secret usersListJson) : m_Status(std::move(usersListJson)) {}

    engine::Secret GetUsersListJson() override { return m_Status; }
    void SetUsersListJson(const engine::Secret& json) override { m_Status = json; }

private:
    engine::Secret m_Status;
};

}  // namespace hub
