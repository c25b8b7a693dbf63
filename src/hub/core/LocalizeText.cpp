#include "hub/core/LocalizeText.h"

#include "engine/graphics/text/RichText.h"
#include "engine/scene/SceneObject.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

Label& LocalizeText::Text() const {
    Label* const label = Object().GetComponent<Label>();
    if (!label) throw MissingObjectError(Object().Name() + " has no label for its text");
    return *label;
}

void LocalizeText::SetStringReference(LocalizedString reference) {
    m_StringReference = std::move(reference);
    TakeFormatArguments();
    RefreshString();
}

void LocalizeText::SetReference(std::string entry) {
    m_StringReference.entry = std::move(entry);
    RefreshString();
}

void LocalizeText::UpdateArguments(std::vector<std::string> arguments) {
    m_StringReference.arguments = std::move(arguments);
    RefreshString();
}

void LocalizeText::RefreshString() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager || m_StringReference.entry.empty()) return;
    std::vector<std::string> arguments;
    for (const std::string& argument : m_StringReference.arguments) arguments.push_back(Written(argument));
    Text().SetText(manager->LocalizeText(m_StringReference.entry, arguments));
}

void LocalizeText::TakeFormatArguments() {
    if (!m_FormatArguments.empty()) m_StringReference.arguments = m_FormatArguments;
}

void LocalizeText::OnEnable() {
    TakeFormatArguments();
    RefreshString();
    if (TovariFamilyManager* const manager = TovariFamilyManager::Instance()) {
        m_LocaleChanged = manager->OnLocaleChangedObservable().Subscribe([this](const Unit&) { RefreshString(); });
    }
}

std::string LocalizeRichText::Written(const std::string& argument) const {
    return EscapeRichText(argument);
}

}  // namespace hub
