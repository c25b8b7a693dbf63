/*
 * Lays out a dialog with one text field and keeps its Ok button usable only while the field holds
 * more than spaces. Open fills the field and shows the dialog; Accept hides it and sends the
 * trimmed name to the listeners of onNamed.
 */
#include "shell/developer/NameDialog.h"

#include "engine/core/Unicode.h"
#include "framework/kit/Kit.h"

namespace shell {

using namespace engine;
using namespace framework::kit;

Node NameDialog::Tree() {
    const auto close = [this] { SetVisible(false); };
    // clang-format off
    return DialogLayer("NameDialog", {
        Backdrop("Overlay").OnClick(close),
        Sheet("Sheet", 520, Seal("Icons/Edit", kOcean), {
            Text("Title", kTitle, "Corvane.Profiles.Edit.Title"),
            Field("Name", "Corvane.Profiles.NamePlaceholder", {.limit = 24}).Into(m_Name),
            ButtonRow("Buttons", {
                NoButton("Cancel", "Corvane.Cancel").OnClick(close),
                YesButton("Ok", "Corvane.Ok").OnClick([this] { Accept(); }).Into(m_Ok),
            }),
            CloseButton("Close").OnClick(close),
        }),
    });
    // clang-format on
}

void NameDialog::OnCreate() {
    m_Ok->SetInteractable(false);
    m_Name->onValueChanged.Add(
        *this, [this](const std::string& name) { m_Ok->SetInteractable(!Unicode::Trim(name).empty()); });
    // Submitting from the field goes through the Ok button, so both ways of answering share one
    // path.
    m_Name->onSubmit.Add(*this, [this](const std::string&) { m_Ok->Activate(); });
}

void NameDialog::Open(const std::string& name) {
    m_Name->SetText(name);
    m_Name->Focus();
    SetVisible(true);
}

void NameDialog::Accept() {
    // Hides before it tells the listeners, so one that opens the dialog again isn't undone.
    SetVisible(false);
    onNamed(Unicode::Trim(m_Name->Text()));
}

}  // namespace shell
