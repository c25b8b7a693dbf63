#pragma once

#include <string>

#include "framework/localization/ILocaleHandler.h"
#include "framework/views/View.h"

namespace framework {

class ILocaleSelectionMenuButton : public virtual IView {
public:
    // Raised by a click.
    virtual LocaleEvent& LocaleSelected() = 0;
    virtual const std::string& CultureName() const = 0;
    virtual std::string Label() const = 0;
    virtual const engine::Texture* Flag() const = 0;

    virtual void SetCultureName(std::string cultureName) = 0;
    virtual void SetLabel(std::string label) = 0;
    virtual void SetFlag(const engine::Texture* flag) = 0;
};

// One language, with its flag and its own name for itself: a row of the language menu.
class LocaleSelectionMenuButton : public View, public ILocaleSelectionMenuButton {
public:
    engine::ui::Node Tree() override;

    LocaleEvent& LocaleSelected() override { return m_OnLocaleSelected; }
    const std::string& CultureName() const override { return m_CultureName; }
    std::string Label() const override { return Field(m_Text).Text(); }
    const engine::Texture* Flag() const override { return Field(m_Image).GetTexture(); }

    void SetCultureName(std::string cultureName) override { m_CultureName = std::move(cultureName); }
    void SetLabel(std::string label) override { Field(m_Text).SetText(std::move(label)); }
    void SetFlag(const engine::Texture* flag) override { Field(m_Image).SetTexture(flag); }
    void OnClick() { m_OnLocaleSelected(m_CultureName); }

protected:
    void Start() override;

    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Picture> m_Image;
    engine::Ref<engine::Label> m_Text;

private:
    template <class T>
    static T& Field(const engine::Ref<T>& field) {
        return Required(field, "button field is not defined");
    }

    LocaleEvent m_OnLocaleSelected;
    std::string m_CultureName;
};

// The same in the corner of a screen, where it opens the menu. On an upright screen there is room for the flag alone.
class LanguageLauncher final : public LocaleSelectionMenuButton {
public:
    engine::ui::Node Tree() override;
};

}  // namespace framework
