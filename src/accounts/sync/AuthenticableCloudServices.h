#pragma once

#include <memory>
#include <string>
#include <utility>

#include "framework/auth/IAuthenticator.h"
#include "profiles/cloud/CloudStorageFrontEndProxyService.h"
#include "profiles/cloud/CloudStorageSasService.h"
#include "profiles/cloud/CloudStorageServiceStub.h"

// The clients of the cloud for one profile each. Whoever lends them an authenticator says whose files they see, anew
// for every request; without one, requests go out in nobody's name.
namespace accounts {

class IAuthenticableCloudStorageService : public virtual profiles::ICloudStorageService,
                                          public virtual framework::IAuthenticable {};

class IAuthenticableSasProviderService : public virtual profiles::ISasProviderService,
                                         public virtual framework::IAuthenticable {};

class AuthenticableSasProviderService : public profiles::SasProviderService, public IAuthenticableSasProviderService {
public:
    AuthenticableSasProviderService(std::string uri, int timeout) : SasProviderService(std::move(uri), timeout) {}
    ~AuthenticableSasProviderService() override { End(); }

    engine::WebHeaders GetHeaders() const override;
    framework::IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { m_Authenticator = authenticator; }

private:
    framework::IAuthenticator* m_Authenticator = nullptr;
};

class AuthenticableCloudStorageFrontEndProxyService : public profiles::CloudStorageFrontEndProxyServiceBase,
                                                      public IAuthenticableCloudStorageService {
public:
    explicit AuthenticableCloudStorageFrontEndProxyService(std::string uri, int timeout = profiles::kCloudTimeout)
        : CloudStorageFrontEndProxyServiceBase(std::move(uri), timeout) {}
    ~AuthenticableCloudStorageFrontEndProxyService() override { End(); }

    engine::WebHeaders GetHeaders() const override;
    framework::IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { m_Authenticator = authenticator; }

private:
    framework::IAuthenticator* m_Authenticator = nullptr;
};

// Only the provider learns who asks: a blob's address is signed, and needs no name.
class AuthenticableCloudStorageSasService : public profiles::CloudStorageSasService,
                                            public IAuthenticableCloudStorageService {
public:
    AuthenticableCloudStorageSasService(std::shared_ptr<profiles::IBlobStorageService> blobStorageService,
                                        std::shared_ptr<IAuthenticableSasProviderService> provider)
        : CloudStorageSasService(provider, std::move(blobStorageService)), m_Provider(std::move(provider)) {}
    ~AuthenticableCloudStorageSasService() override { End(); }

    framework::IAuthenticator* Authenticator() const override { return m_Provider->Authenticator(); }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override {
        m_Provider->SetAuthenticator(authenticator);
    }

private:
    std::shared_ptr<IAuthenticableSasProviderService> m_Provider;
};

// The cloud in memory. It keeps the authenticator, and never asks it.
class AuthenticableCloudStorageServiceStub : public profiles::CloudStorageServiceStub,
                                             public IAuthenticableCloudStorageService {
public:
    using CloudStorageServiceStub::CloudStorageServiceStub;
    ~AuthenticableCloudStorageServiceStub() override { End(); }

    framework::IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { m_Authenticator = authenticator; }

private:
    framework::IAuthenticator* m_Authenticator = nullptr;
};

}  // namespace accounts
