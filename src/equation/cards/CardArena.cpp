#include "equation/cards/CardArena.h"

#include <algorithm>
#include <cassert>
#include <functional>

#include "engine/core/StaticReset.h"
#include "equation/cards/Card.h"

namespace equation {
namespace {

// An arena that is never destroyed, so that no order of destruction at exit can matter.
union Everlasting {
    Everlasting() : arena() {}
    ~Everlasting() {}

    CardArena arena;
};

CardArena& UnscopedArena() {
    static Everlasting unscoped;
    return unscoped.arena;
}

const engine::StaticReset reset{[] { UnscopedArena().Clear(); }};

}  // namespace

CardArena::Scope::Scope(CardArena& arena) : m_Arena(arena), m_Outer(s_NewestScope) {
    s_NewestScope = this;
}

CardArena::Scope::~Scope() {
    // The next level may begin before the last one has ended, so this needn't be the newest scope.
    Scope** link = &s_NewestScope;
    while (*link != this) link = &(*link)->m_Outer;
    *link = m_Outer;
}

CardArena::~CardArena() {
    Clear();
}

CardArena& CardArena::Current() {
    return s_NewestScope ? s_NewestScope->m_Arena : UnscopedArena();
}

CardArena& CardArena::OfCatalogue() {
    static Everlasting catalogue;
    return catalogue.arena;
}

bool CardArena::Owns(const Card* card) const {
    const std::less<const void*> before;
    return std::ranges::any_of(m_Blocks, [&](const auto& block) {
        return !before(card, block.get()) && before(card, block.get() + kBlockSize);
    });
}

void CardArena::Clear() {
    assert(this != &OfCatalogue());
    // The catalogue's cards outlive the groups that have held them.
    for (Card* shared : OfCatalogue().m_Cards) {
        if (shared->parent && Owns(shared->parent)) shared->parent = nullptr;
    }
    while (!m_Cards.empty()) {
        Card* card = m_Cards.back();
        m_Cards.pop_back();
        std::destroy_at(card);
    }
    m_BlocksInUse = 0;
    m_UsedOfLastBlock = kBlockSize;
}

void* CardArena::Allocate(std::size_t size) {
    size = (size + kAlignment - 1) / kAlignment * kAlignment;
    if (m_UsedOfLastBlock + size > kBlockSize) {
        if (m_BlocksInUse == m_Blocks.size()) {
            m_Blocks.push_back(std::make_unique_for_overwrite<std::byte[]>(kBlockSize));
        }
        ++m_BlocksInUse;
        m_UsedOfLastBlock = 0;
    }
    void* place = m_Blocks[m_BlocksInUse - 1].get() + m_UsedOfLastBlock;
    m_UsedOfLastBlock += size;
    return place;
}

}  // namespace equation
