/*
 * Builds the developer scene "Kit" from a page, a dialog and a controller that joins them. The
 * page's edit event opens the dialog on the current name, and the dialog's answer is stored and
 * shown on the page.
 */
#include "framework/kit/Kit.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/scenes/SceneContext.h"
#include "shell/developer/KitView.h"
#include "shell/developer/NameDialog.h"

namespace shell {
namespace {

using namespace engine;
using namespace framework;
using namespace framework::kit;

// Keeps the name that the page shows and the dialog changes.
class KitController final : public Component {
public:
    Ref<KitView> page;
    Ref<NameDialog> dialog;

private:
    // Uses both references at once, so Build must have mounted the two views into them before this
    // runs.
    void Start() override {
        page->ShowName(m_Name);
        page->onEditName.Add(*this, [this] { dialog->Open(m_Name); });
        // The assignment comes first, so the next edit opens on the new name.
        dialog->onNamed.Add(*this, [this](const std::string& name) { page->ShowName(m_Name = name); });
    }

    std::string m_Name = "Maja";
};

void Build(Scene& scene) {
    SceneContext::Create(scene, {.install = [](Container& own) { AccountServicesGlocalization().Install(own); }});
    auto& controller = scene.CreateObject("Controller").AddComponent<KitController>();
    Mount(Embed<KitView>("Kit").Into(controller.page), scene);
    Mount(Embed<NameDialog>("NameDialog").Into(controller.dialog), scene);
    Mount(FocusRing::Layer(), scene);
}

const SceneEntry entry{"Kit", Build};

}  // namespace
}  // namespace shell
