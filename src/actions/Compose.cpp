#include "actions/Compose.h"

#include <utility>

#include "actions/ActionDelegate.h"
#include "actions/ActionPlaySound.h"
#include "actions/ActionWait.h"

namespace actions {

std::shared_ptr<ActionSerie> Serie(std::initializer_list<ActionPtr> steps) {
    return std::make_shared<ActionSerie>(steps);
}

std::shared_ptr<ActionParallel> Parallel(std::initializer_list<ActionPtr> members) {
    return std::make_shared<ActionParallel>(members);
}

ActionPtr Wait(float seconds) {
    return Make<ActionWait>(seconds);
}

ActionPtr Sound(std::string path) {
    return ActionPlaySound::CreatePlaySoundDefault(std::move(path));
}

ActionPtr Call(std::function<void()> work) {
    const auto action = Make<ActionDelegate>();
    action->StartActionEvent.Add(*action, std::move(work));
    return action;
}

ActionPtr CallOnStep(std::function<void()> work) {
    return While([work = std::move(work)] {
        work();
        return false;
    });
}

ActionPtr While(std::function<bool()> step) {
    const auto action = Make<ActionDelegate>();
    action->DoActionEvent.Add(*action, std::move(step));
    return action;
}

}  // namespace actions
