#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Stream.h"

// Asking the user something without knowing which dialog will show it.
namespace accounts {

// What a dialog says. Without a cancel text only the ok button remains.
struct UserDialogRequest {
    std::string title;
    std::string message;
    std::string ok;
    std::string cancel{};
    // What else that kind of dialog wants to know.
    std::vector<std::any> args{};
};

template <class T = void>
class IUserDialogProvider;

template <>
class IUserDialogProvider<> {
public:
    virtual ~IUserDialogProvider() = default;
    virtual const std::type_info& RequestType() const = 0;
};

// Makes the dialogs for one type of answer.
template <class T>
class IUserDialogProvider : public IUserDialogProvider<> {
public:
    const std::type_info& RequestType() const override { return typeid(T); }
    virtual engine::Stream<T> Request(UserDialogRequest request) = 0;
};

// Leads each request to whoever provides dialogs for that type of answer; a yes or no is `RequestChoice`.
// Nothing is shown before somebody listens, and letting go closes the dialog. It answers once and ends;
// one that is closed from elsewhere, as with its scene, ends with OperationCancelled.
class IUserDialogManager : public engine::IInitializable, public engine::IDisposable {
public:
    // Fails with an ArgumentError when nobody provides such dialogs.
    template <class M>
    engine::Stream<M> Request(UserDialogRequest request);
    virtual void DestroyAllRequests() = 0;
    virtual int RequestCount() const = 0;
    // Whether a dialog was open when this frame began. Escape is the dialog's then, and a screen must pass it over,
    // even if the dialog has closed by now.
    virtual bool HoldsEscape() const = 0;
    // Ends with the dialogs' scene. A task that asks through the manager takes it as an argument, to end with it too.
    virtual const engine::Owner& Lifetime() const = 0;

    // There is one provider for each type; anything else is an ArgumentError.
    virtual void AddProvider(IUserDialogProvider<>& provider) = 0;
    virtual void RemoveProvider(const IUserDialogProvider<>& provider) = 0;
    // Whether that type has one, whichever it is.
    virtual bool HasProvider(const IUserDialogProvider<>& provider) const = 0;

protected:
    virtual IUserDialogProvider<>* FindProvider(const std::type_info& answer) const = 0;
    // Counts a request until the answer ends. `withdraw` is for `DestroyAllRequests`.
    virtual engine::Subscription Enlist(std::function<void()> withdraw) = 0;
};

// As messages have it: "Boolean" for a yes or no.
std::string ShortTypeName(const std::type_info& type);

template <class M>
engine::Stream<M> IUserDialogManager::Request(UserDialogRequest request) {
    using namespace engine;
    if (!FindProvider(typeid(M))) {
        return Stream<M>::Fail(
            ArgumentError("Impossible to create a user dialog request for type " + ShortTypeName(typeid(M))));
    }
    return Stream<M>::Create([this, gone = Lifetime().Token(), request = std::move(request)](Observer<M> observer) {
        gone.ThrowIfCancelled();
        auto* const provider = static_cast<IUserDialogProvider<M>*>(FindProvider(typeid(M)));
        if (!provider) throw MissingKeyError(ShortTypeName(typeid(M)) + " has lost its dialogs");
        const auto live = std::make_shared<Subscriptions>();
        live->Add(provider->Request(request).Subscribe(observer));
        live->Add(Enlist([observer] { observer.Fail(OperationCancelled()); }));
        return Subscription([live] { live->Clear(); });
    });
}

}  // namespace accounts
