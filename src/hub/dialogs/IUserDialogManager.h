#pragma once

#include <map>
#include <string>
#include <typeinfo>
#include <utility>
#include <variant>

#include "engine/container/Lifecycle.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Stream.h"

// How the hub asks its user something, without knowing which dialog will show it.
namespace hub {

// What a dialog is told, by name. Every dialog knows "title", "message" and "cancel".
class UserDialogParameters {
public:
    // Left alone it is none, which only `Has` counts.
    using Value = std::variant<std::monostate, bool, std::string>;

    UserDialogParameters() = default;
    UserDialogParameters(std::initializer_list<std::pair<const std::string, Value>> values) : m_Values(values) {}

    bool Has(const std::string& name) const { return m_Values.contains(name); }
    bool IsSet(const std::string& name) const { return Has(name) && m_Values.at(name).index() != 0; }
    bool IsTrue(const std::string& name) const { return Has(name) && m_Values.at(name) == Value(true); }
    // Empty where there is no text.
    std::string Text(const std::string& name) const {
        const std::string* text = Has(name) ? std::get_if<std::string>(&m_Values.at(name)) : nullptr;
        return text ? *text : "";
    }

private:
    std::map<std::string, Value> m_Values;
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
    virtual engine::Stream<T> Request(UserDialogParameters parameters) = 0;
};

// Leads each request to the one who provides dialogs for that type of answer. Nothing is shown before somebody listens,
// and each listener has a dialog of its own, which answers once and ends. One that goes before it was answered, because
// the listener let go or by `DestroyAllRequests`, tells nothing more, not even an end.
class IUserDialogManager : public engine::IDisposable {
public:
    // Fails with an ArgumentError when nobody provides such dialogs.
    template <class M>
    engine::Stream<M> Request(UserDialogParameters parameters);
    virtual void DestroyAllRequests() = 0;
    virtual int RequestCount() const = 0;

    // There is one provider for each type; anything else is an ArgumentError.
    virtual void AddProvider(IUserDialogProvider<>& provider) = 0;
    virtual void RemoveProvider(const IUserDialogProvider<>& provider) = 0;
    // Whether that type has one, whichever it is.
    virtual bool HasProvider(const IUserDialogProvider<>& provider) const = 0;

protected:
    virtual IUserDialogProvider<>* FindProvider(const std::type_info& answer) const = 0;
    // Keeps the request until the answer is let go of, or until it is destroyed from here.
    virtual engine::Subscription Enlist(engine::Subscription request) = 0;
    // Cancelled when the manager ends.
    virtual engine::CancellationToken Gone() const = 0;
};

template <class M>
engine::Stream<M> IUserDialogManager::Request(UserDialogParameters parameters) {
    using namespace engine;
    if (!FindProvider(typeid(M))) {
        return Stream<M>::Fail(
            ArgumentError("Impossible to create a user dialog request for type " + TypeName(typeid(M))));
    }
    return Stream<M>::Create([this, gone = Gone(), parameters = std::move(parameters)](Observer<M> observer) {
        gone.ThrowIfCancelled();
        auto* const provider = static_cast<IUserDialogProvider<M>*>(FindProvider(typeid(M)));
        if (!provider) throw MissingKeyError("The dialogs for " + TypeName(typeid(M)) + " have gone");
        return Enlist(provider->Request(parameters).Subscribe(observer));
    });
}

}  // namespace hub
