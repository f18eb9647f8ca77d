#pragma once

#include "game/social/accounts/WndMail.h"

namespace engine
{
class FieldList;
class LayoutRect;
class SceneObject;
}

namespace KV
{
class ISocialSettings;
class KELParams;
class KELViewEventArgs;
class VNInput;

/// The first window of a new player: he enters a name, skips that, or turns to the e-mail form.
class WndLogin final : public WndMail
{
public:
    void ChangeMode(bool mail);

    void Fields(engine::FieldList& fields) override;
    /// Takes the name that the game server has proposed.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnWindowClosed(KELWindow window) override;

private:
    void CheckInput() override;
    void FocusName();
    void OnRegistered() override;
    void ResizeForm();
    void ShowNetworks();
    void ClickInNameMode(Button button);

    engine::Ref<VNInput> m_nameInput;
    std::vector<engine::Ref<engine::SceneObject>> m_nameParts;   // seen in name mode only
    std::vector<engine::Ref<engine::SceneObject>> m_mailParts;
    engine::Ref<engine::SceneObject> m_networkStrip;
    std::vector<engine::Ref<engine::SceneObject>> m_networkButtons;   // each is named as its SocialPlatform
    engine::Ref<engine::LayoutRect> m_form;
    float m_nameTitleSize = 35;
    float m_mailTitleSize = 55;
    float m_touchNameWidth = 760;
    float m_touchMailWidth = 1060;

    std::string m_guestName;
    bool m_mailMode = false;

    engine::Injected<ISocialSettings> m_socialSettings;
};
}
