#include "engine/os/Keyring.h"

#include <fmt/core.h>
#include <libsecret/secret.h>

#include <chrono>
#include <future>
#include <thread>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr std::chrono::seconds kPatience{2};
constexpr char kName[] = "name";
const SecretSchema kSchema{"org.duzavur.Secret", SECRET_SCHEMA_NONE, {{kName, SECRET_SCHEMA_ATTRIBUTE_STRING}}};

// `call` takes a cancellable and a place for an error, and owns all that it uses: where the library doesn't heed the
// cancellation, as while it greets a silent bus, its thread is left behind.
Secret AskInTime(auto call) {
    const std::shared_ptr<GCancellable> cancellable(g_cancellable_new(), g_object_unref);
    std::packaged_task<Secret()> asking([call, cancellable] {
        GError* error = nullptr;
        Secret answer = call(cancellable.get(), &error);
        if (!error) return answer;
        const std::unique_ptr<GError, decltype(&g_error_free)> kept(error, g_error_free);
        throw IOError(fmt::format("The keyring has failed: {}", error->message));
    });
    std::future<Secret> answer = asking.get_future();
    std::thread(std::move(asking)).detach();
    if (answer.wait_for(kPatience) == std::future_status::ready) return answer.get();
    g_cancellable_cancel(cancellable.get());
    throw IOError("The keyring doesn't answer");
}

// The library passes over a locked entry without a word, so whoever has found none looks whether there is one.
void ExpectNoneLocked(const std::string& name, GCancellable* cancellable, GError** error) {
    if (*error) return;
    GList* const left =
        secret_password_search_sync(&kSchema, SECRET_SEARCH_ALL, cancellable, error, kName, name.c_str(), nullptr);
    if (!left) return;
    g_list_free_full(left, g_object_unref);
    throw IOError("The keyring is locked");
}

}  // namespace

Secret Keyring::Get(const std::string& name) {
    return AskInTime([name](GCancellable* cancellable, GError** error) {
        const std::unique_ptr<gchar, decltype(&secret_password_free)> found(
            secret_password_lookup_sync(&kSchema, cancellable, error, kName, name.c_str(), nullptr),
            secret_password_free);
        if (!found) ExpectNoneLocked(name, cancellable, error);
        return Secret(found ? found.get() : "");
    });
}

void Keyring::Set(const std::string& name, const Secret& secret) {
    AskInTime([name, secret](GCancellable* cancellable, GError** error) {
        if (secret.IsEmpty()) {
            secret_password_clear_sync(&kSchema, cancellable, error, kName, name.c_str(), nullptr);
            ExpectNoneLocked(name, cancellable, error);
        } else {
            secret_password_store_sync(&kSchema, SECRET_COLLECTION_DEFAULT, ("Duzavur: " + name).c_str(),
                                       secret.Reveal().c_str(), cancellable, error, kName, name.c_str(), nullptr);
        }
        return Secret();
    });
}

}  // namespace engine
