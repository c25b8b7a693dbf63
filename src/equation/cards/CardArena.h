#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "equation/cards/CardFwd.h"

namespace equation {

// Owns cards, and destroys them all together. The running level has one; a step check opens one of its own.
// A card that is taken out of its tree therefore stays valid, links and all, until its arena ends.
// New cards and clones go to the current arena, the one of the newest Scope:
//
//     CardArena arena;
//     const CardArena::Scope scope{arena};
//     auto* two = MakeCard<CardElementNumber>(2, CardType::Letter);
class CardArena {
public:
    // Makes an arena the current one while it lives. Scopes may end in any order.
    class Scope {
    public:
        explicit Scope(CardArena& arena);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        friend CardArena;

        CardArena& m_Arena;
        Scope* m_Outer;
    };

    CardArena() = default;
    ~CardArena();
    CardArena(const CardArena&) = delete;
    CardArena& operator=(const CardArena&) = delete;

    // Outside every scope this is an arena that lasts as long as the process.
    static CardArena& Current();

    // Holds the catalogue's ready-made cards, which belong to no level.
    static CardArena& OfCatalogue();

    std::size_t CardCount() const { return m_Cards.size(); }
    bool Owns(const Card* card) const;

    template <class T, class... Arguments>
    T* Make(Arguments&&... arguments) {
        static_assert(std::is_base_of_v<Card, T> && alignof(T) <= kAlignment && sizeof(T) <= kBlockSize);
        T* card = std::construct_at(static_cast<T*>(Allocate(sizeof(T))), std::forward<Arguments>(arguments)...);
        m_Cards.push_back(card);
        return card;
    }

    // Destroys every card. The memory is kept for the next ones.
    void Clear();

private:
    static constexpr std::size_t kAlignment = alignof(std::max_align_t);
    static constexpr std::size_t kBlockSize = 32 * 1024;

    void* Allocate(std::size_t size);

    static inline Scope* s_NewestScope = nullptr;

    std::vector<std::unique_ptr<std::byte[]>> m_Blocks;
    std::size_t m_BlocksInUse = 0;
    std::size_t m_UsedOfLastBlock = kBlockSize;
    CardList m_Cards;
};

// The way to make a card: in the current arena.
template <class T, class... Arguments>
T* MakeCard(Arguments&&... arguments) {
    return CardArena::Current().Make<T>(std::forward<Arguments>(arguments)...);
}

}  // namespace equation
