#include "engine/os/Speech.h"

#include <dlfcn.h>
#include <libspeechd.h>

#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {
namespace {

// The functions of the library that are used here, loaded while the game runs.
class Library {
public:
    Library() : m_Handle(dlopen("libspeechd.so.2", RTLD_NOW | RTLD_LOCAL)) {
        isComplete = m_Handle && Load(open, "spd_open2") && Load(close, "spd_close") && Load(say, "spd_say") &&
                     Load(cancel, "spd_cancel") && Load(setLanguage, "spd_set_language") &&
                     Load(setRate, "spd_set_voice_rate");
    }

    bool isComplete = false;
    decltype(&spd_open2) open = nullptr;
    decltype(&spd_close) close = nullptr;
    decltype(&spd_say) say = nullptr;
    decltype(&spd_cancel) cancel = nullptr;
    decltype(&spd_set_language) setLanguage = nullptr;
    decltype(&spd_set_voice_rate) setRate = nullptr;

private:
    template <class Function>
    bool Load(Function& function, const char* name) {
        function = reinterpret_cast<Function>(dlsym(m_Handle, name));
        return function != nullptr;
    }

    // Never closed: the library has threads of its own.
    void* m_Handle;
};

// The service knows languages, not cultures.
std::string LanguageOf(const std::string& culture) {
    return culture.substr(0, culture.find('-'));
}

void Speak(const Library& library, SPDConnection* connection, const Utterance& utterance) {
    if (utterance.text.empty()) {
        library.cancel(connection);
        return;
    }
    if (!utterance.language.empty()) library.setLanguage(connection, LanguageOf(utterance.language).c_str());
    library.setRate(connection, utterance.rate);
    library.say(connection, SPD_TEXT, utterance.text.c_str());
}

}  // namespace

// Holds the newest utterance alone, since each takes the place of the one before.
struct SpeechDispatcher::Mailbox {
    // None when the game wants nothing more.
    std::optional<Utterance> Take() {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return next || isClosed; });
        return isClosed ? std::nullopt : std::exchange(next, std::nullopt);
    }

    void Put(std::optional<Utterance> utterance) {
        const std::lock_guard lock(mutex);
        isClosed = !utterance;
        next = std::move(utterance);
        changed.notify_one();
    }

    static void Deliver(const std::shared_ptr<Mailbox>& mailbox) {
        const Library library;
        if (!library.isComplete) return;
        // Where there is no service, the library writes through this pointer unasked.
        char* error = nullptr;
        SPDConnection* const connection =
            library.open("duzavur", "screen-reader", nullptr, SPD_MODE_SINGLE, nullptr, 1, &error);
        std::free(error);
        if (!connection) return;
        while (const std::optional<Utterance> utterance = mailbox->Take()) Speak(library, connection, *utterance);
        library.close(connection);
    }

    std::mutex mutex;
    std::condition_variable changed;
    std::optional<Utterance> next;
    bool isClosed = false;
    bool hasThread = false;
};

SpeechDispatcher::SpeechDispatcher() : m_Mailbox(std::make_shared<Mailbox>()) {}

SpeechDispatcher::~SpeechDispatcher() {
    m_Mailbox->Put(std::nullopt);
}

void SpeechDispatcher::Say(const Utterance& utterance) {
    m_Mailbox->Put(utterance);
    // Nobody waits for it, not even the end of the game: the service may take seconds to start.
    if (!std::exchange(m_Mailbox->hasThread, true)) std::thread(Mailbox::Deliver, m_Mailbox).detach();
}

}  // namespace engine
