/*
 * Leads requests to their dialogs through a map from the type of answer to its provider. Providers
 * come in through AddProvider, by themselves or from the list in Initialize, and each request
 * looks its type up again when it is subscribed. The installers mount the manager in a scene and
 * bind it in the container.
 */
#include "accounts/dialogs/UserDialogManager.h"

#include "accounts/dialogs/UserChoiceDialog.h"
#include "engine/canvas/Canvas.h"
#include "engine/core/Strings.h"

namespace accounts {

using namespace engine;
using namespace engine::ui;

std::string ShortTypeName(const std::type_info& type) {
    // Keeps what follows the last colon, so "accounts::Color" becomes "Color".
    return type == typeid(bool) ? "Boolean" : Split(TypeName(type), ':').back();
}

Node UserDialogManager::Tree() {
    return Layer("UserDialogs", depth::kDialog, {Stack("Choices").With<UserChoiceDialogProvider>()});
}

bool UserDialogManager::HasProvider(const IUserDialogProvider<>& provider) const {
    return FindProvider(provider.RequestType());
}

void UserDialogManager::Initialize() {
    // A provider in this list must not add itself as well, since the second attempt throws.
    for (IUserDialogProvider<>* provider : providers) AddProvider(*provider);
}

void UserDialogManager::AddProvider(IUserDialogProvider<>& provider) {
    const std::type_info& type = provider.RequestType();
    // emplace leaves an existing entry as it is, so a refused provider doesn't push out the first
    // one.
    if (!m_ProviderMap.emplace(type, &provider).second) {
        throw ArgumentError("The user dialog request type " + ShortTypeName(type) + " has already a provider");
    }
}

void UserDialogManager::RemoveProvider(const IUserDialogProvider<>& provider) {
    const std::type_info& type = provider.RequestType();
    if (m_ProviderMap.erase(type) == 0) {
        throw ArgumentError("The user dialog request type " + ShortTypeName(type) +
                            " does not have a provider to remove");
    }
}

IUserDialogProvider<>* UserDialogManager::FindProvider(const std::type_info& answer) const {
    const auto found = m_ProviderMap.find(answer);
    // Null is an ordinary result here: Request makes an ArgumentError of it, and HasProvider a
    // false.
    return found != m_ProviderMap.end() ? found->second : nullptr;
}

void UserDialogSystemInstaller::InstallBindings(engine::Container& container) const {
    container.BindBorrowed<IUserDialogManager>(userDialogManager);
}

void UserDialogSystemMonoInstaller::InstallBindings(engine::Container& container) const {
    // Mounted first, since the binding below needs a manager that exists.
    SceneObject& dialogs = Mount(Embed<UserDialogManager>("UserDialogs"), scene);
    UserDialogSystemInstaller(Node::Get<UserDialogManager>(dialogs)).InstallBindings(container);
}

}  // namespace accounts
