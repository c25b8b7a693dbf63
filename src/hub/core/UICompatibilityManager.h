#pragma once

#include <memory>
#include <vector>

#include "engine/tasks/Owner.h"
#include "framework/core/CommandAssets.h"
#include "hub/core/ModalSource.h"

namespace hub {

// Counts who has a modal screen of the hub open over the game. The product makes room before the first one, and goes
// on after the last. Either command may be none.
class UICompatibilityManager : public engine::Owner {
public:
    using Command = std::shared_ptr<framework::CommandScriptableObject>;

    UICompatibilityManager(Command beforeShowUIModalCommand, Command afterClosingUIModalCommand)
        : m_BeforeShowUIModalCommand(std::move(beforeShowUIModalCommand)),
          m_AfterClosingUIModalCommand(std::move(afterClosingUIModalCommand)) {}
    ~UICompatibilityManager() { End(); }

    const std::vector<ModalSource>& Sources() const { return m_Sources; }

    // Twice for the same source counts once. If the command fails, the source doesn't count.
    engine::Task<> ShowUIModal(ModalSource source, engine::CancellationToken token, framework::Progress progress);
    engine::Task<> CloseUIModal(ModalSource source, engine::CancellationToken token, framework::Progress progress);

private:
    Command m_BeforeShowUIModalCommand;
    Command m_AfterClosingUIModalCommand;
    std::vector<ModalSource> m_Sources;
};

}  // namespace hub
