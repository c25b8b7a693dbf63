#pragma once

#include <concepts>
#include <cstdint>
#include <exception>
#include <list>
#include <memory>
#include <utility>
#include <vector>

#include "engine/tasks/Stream.h"

namespace engine {

// A stream that is fed by hand: listeners hear what comes after they came, and a late one hears the end at once.
// Handlers may listen, let go and feed it again. A subject that is destroyed just falls silent.
template <class T = Unit>
class Subject : public Stream<T> {
public:
    Subject() : Subject(std::make_shared<Audience>()) {}
    Subject(const Subject&) = delete;
    Subject& operator=(const Subject&) = delete;

    bool HasListeners() const { return !m_Audience->listeners.empty(); }

    void Next(const T& value) const {
        for (const Observer<T>& listener : m_Audience->Present()) listener.Next(value);
    }
    template <class Failure>
    void Fail(Failure failure) const {
        Finish(AsExceptionPtr(std::move(failure)));
    }
    void Complete() const { Finish(nullptr); }

private:
    struct Audience {
        std::list<Observer<T>> listeners;
        bool ended = false;
        std::exception_ptr error;

        std::vector<Observer<T>> Present() const { return {listeners.begin(), listeners.end()}; }
        void TellEnd(const Observer<T>& listener) const { error ? listener.Fail(error) : listener.Complete(); }
    };

    explicit Subject(std::shared_ptr<Audience> audience)
        : Stream<T>(Stream<T>::Create([audience](Observer<T> listener) {
              if (audience->ended) audience->TellEnd(listener);
              const auto place = audience->listeners.insert(audience->listeners.end(), listener);
              return Subscription([audience, place] { audience->listeners.erase(place); });
          })),
          m_Audience(audience) {}

    void Finish(std::exception_ptr error) const {
        const std::shared_ptr<Audience> audience = m_Audience;
        if (std::exchange(audience->ended, true)) return;
        audience->error = std::move(error);
        for (const Observer<T>& listener : audience->Present()) audience->TellEnd(listener);
    }

    std::shared_ptr<Audience> m_Audience;
};

// A value that tells each listener what it is at once, and then every change.
// When a handler changes it again, nobody is told the older value after the newer one.
template <class T>
class Watched : public Stream<T> {
public:
    explicit Watched(T value = {}) : Watched(std::make_shared<State>(std::move(value))) {}
    Watched(const Watched&) = delete;
    Watched& operator=(const Watched&) = delete;

    const T& Get() const { return m_State->value; }

    // Setting what it already is tells nobody, if values can be compared.
    void Set(T value) {
        if constexpr (std::equality_comparable<T>) {
            if (value == Get()) return;
        }
        const std::shared_ptr<State> state = m_State;
        state->value = std::move(value);
        const std::uint64_t revision = ++state->revision;
        state->changes.Next(revision);
    }

private:
    struct State {
        explicit State(T first) : value(std::move(first)) {}

        T value;
        std::uint64_t revision = 0;
        Subject<std::uint64_t> changes;
    };

    explicit Watched(std::shared_ptr<State> state)
        : Stream<T>(Stream<T>::Create([state](Observer<T> listener) {
              const auto tell = [state, listener](std::uint64_t revision) {
                  // A copy, since the handler may set another value.
                  if (revision == state->revision) listener.Next(T(state->value));
              };
              Subscription listening = state->changes.Subscribe(tell);
              tell(state->revision);
              return listening;
          })),
          m_State(state) {}

    std::shared_ptr<State> m_State;
};

}  // namespace engine
