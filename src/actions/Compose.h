#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>

#include "actions/ActionBase.h"
#include "actions/ActionParallel.h"
#include "actions/ActionSerie.h"

// The words in which timelines are written:
//
//     manager.Add(Serie({
//         Parallel({Sound("Sons/SndEff_A_Kill0"), Make<ActionCardZoom>(card, Vector2{0, 0}, 0.3f)}),
//         Wait(0.1f),
//         Call([card] { card->ShowCard(false); }),
//         Make<ActionRefreshBoard>(),
//     }));
//
// A null entry is left out, so `isLast ? Sound("…") : nullptr` is a step that is only sometimes there.
namespace actions {

std::shared_ptr<ActionSerie> Serie(std::initializer_list<ActionPtr> steps = {});
std::shared_ptr<ActionParallel> Parallel(std::initializer_list<ActionPtr> members = {});

ActionPtr Wait(float seconds);
// Is heard in the fixed step after its start.
ActionPtr Sound(std::string path);

// Calls `work` the moment it is started, and lasts two steps.
ActionPtr Call(std::function<void()> work);
// Calls `work` in its first step, and ends in the second.
ActionPtr CallOnStep(std::function<void()> work);
// Calls `step` once a step until it answers false, and ends in the step after that.
ActionPtr While(std::function<bool()> step);

}  // namespace actions
