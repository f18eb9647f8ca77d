/*
 * Runs the first login window, which is two forms in one: choosing a name, and the e-mail account
 * inherited from WndMail. m_mailMode says which form is active, and ChangeMode is the way between
 * them; checks, clicks and sizes all branch on it. In name mode the methods here do the work,
 * while in mail mode most of it is passed to WndMail. A choice of name leaves as a data request,
 * and a click on a network as a PlatformLogin event.
 */
#include "game/social/accounts/WndLogin.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/social/accounts/WndMail.h"
#include "game/ui/framework/core/VNInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndLogin)

void WndLogin::Fields(FieldList& fields)
{
    WndMail::Fields(fields);
    fields("input", m_nameInput)("nameParts", m_nameParts)("mailParts", m_mailParts);
    fields("networkStrip", m_networkStrip)("networkButtons", m_networkButtons);
    fields("nameTitleSize", m_nameTitleSize)("mailTitleSize", m_mailTitleSize);
    fields("form", m_form)("touchNameWidth", m_touchNameWidth)("touchMailWidth", m_touchMailWidth);
}

// Init puts this name into the field, so it has to be known by then.
void WndLogin::OnSetup(KELParams& param) { m_guestName = param.String(); }

void WndLogin::Init()
{
    WndMail::Init();
    WatchInput(*m_nameInput);
    m_nameInput->Input().SetContent(m_guestName);
    // Comes last, because it checks the field's content, which must already be in place.
    ChangeMode(false);
}

void WndLogin::ChangeMode(bool mail)
{
    KELDebug::Log(KELDebug::Source::Temp, "mail {0}", mail);
    // Set before the calls below, since ShowNetworks, ResizeForm, CheckInput and FocusName read
    // it.
    m_mailMode = mail;
    SetObjectsActivity(m_nameParts, !mail);
    SetObjectsActivity(m_mailParts, mail);
    ShowNetworks();
    ResizeForm();
    View().SetWidget("Title", mail ? "UI_Enter_Your_Mail" : "UI_Enter_Your_Name");
    View().EnableWidget("Text", true);
    // One button has two roles: it recovers the password in the mail form and keeps the proposed
    // name in the other.
    m_buttonM->View().SetWidget("Text", mail ? "UI_PasswordRecovery" : "UI_Later");
    if (mail)
        return ChangeTab(Tab::Login);   // the button asks who has played before
    CheckInput();
    FocusName();
}

/// Typing then replaces the name that was proposed or refused.
void WndLogin::FocusName()
{
    // A message box keeps the focus while it is open; OnWindowClosed calls this again once it has
    // closed.
    if (m_mailMode || NIMBOManager::IsGamepad() || KELGUI::WindowExists(KELWindow::MessageBox))
        return;
    m_nameInput->Input().SetInteractable(true);
    m_nameInput->Input().Focus();
    m_nameInput->Input().SelectAll();
}

void WndLogin::OnWindowClosed(KELWindow window)
{
    // The box may outlive this window, so the focus is taken only while the window is open.
    if (window == KELWindow::MessageBox && View().IsOpened())
        FocusName();
}

/// On a touch device the name form is narrower, and has no room for the portrait.
void WndLogin::ResizeForm()
{
    // The title changes size on every device, so this comes before the test for touch.
    View().GetWidget("Title")->Text()->SetSize(m_mailMode ? m_mailTitleSize : m_nameTitleSize);
    if (!App::IsTouch())
        return;
    m_form->SetSizeAlong(0, m_mailMode ? m_touchMailWidth : m_touchNameWidth);
    View().EnableWidget("Portrait", false);
}

/// A build for Steam offers the e-mail account only.
void WndLogin::ShowNetworks()
{
    bool hasNetwork = false;
    for (const Ref<SceneObject>& button : m_networkButtons)
    {
        // The object's name must spell a SocialPlatform, since value() offers no fallback for a
        // name that does not parse.
        button->SetActive(
            !m_ui->IsSteam() && m_socialSettings->IsAvailable(Parse<SocialPlatform>(button->Name).value()));
        hasNetwork = hasNetwork || button->IsActive();
    }
    // The strip would be empty without an active button, so it is then hidden in name mode as
    // well.
    m_networkStrip->SetActive(hasNetwork && !m_mailMode);
}

void WndLogin::CheckInput()
{
    if (m_mailMode)
        return WndMail::CheckInput();
    constexpr int fewestLetters = 4, mostLetters = 20;
    const std::string name = m_nameInput->Input().Content();
    // Counts characters, not bytes: four Cyrillic letters take eight bytes in UTF-8 but count as
    // 4. Lengths 4 and 20 are both accepted, 3 is too short and 21 too long.
    const int letters = int(CountCharacters(name));
    View().SetWidget("Rule",
        letters > mostLetters         ? "UI_Name_TooLong"
            : letters < fewestLetters ? "UI_Name_TooShort"
                                      : "UI_Name_Rule");
    // The proposed name cannot be confirmed unchanged; it is kept with the other button, which in
    // turn needs a proposed name.
    SetEnabled(*m_buttonB, name != m_guestName && letters >= fewestLetters && letters <= mostLetters);
    SetEnabled(*m_buttonM, !m_guestName.empty());
}

/// A new account still needs a name.
void WndLogin::OnRegistered() { ChangeMode(false); }

void WndLogin::OnChildClick(const KELViewEventArgs& e)
{
    static const std::map<Button, TypeExternalPlatform> networks = {
        {Button::Facebook, TypeExternalPlatform::Facebook},
        {Button::Vkontakte, TypeExternalPlatform::Vkontakte},
        {Button::Odnoklassniki, TypeExternalPlatform::Odnoklassniki},
    };
    if (e.Item() == KELItem::Tab)
        return ChangeTab(e.IndexAs<Tab>());
    if (e.Item() != KELItem::Button)
        return;
    const Button button = e.IndexAs<Button>();
    // Network buttons are tested first because they act alike in both modes. After them, the same
    // button codes mean different things: QuitOrBack returns from the mail form to the name, but
    // asks about quitting in name mode.
    if (auto network = networks.find(button); network != networks.end())
        KELGUI::Event(KELEvent::PlatformLogin, {network->second});
    else if (!m_mailMode)
        ClickInNameMode(button);
    else if (button == Button::QuitOrBack)
        ChangeMode(false);
    else
        WndMail::OnChildClick(e);
}

void WndLogin::ClickInNameMode(Button button)
{
    if (button == Button::UseMail)
        ChangeMode(true);
    else if (button == Button::QuitOrBack)
        WndMessageBox::MB_Quit();
    else if (button == Button::SkipOrRecover)
        NIMBOTools::DataRequest({DataType::UI, DataKey::SkipNickName, m_guestName});
    else if (button == Button::Confirm)
        NIMBOTools::DataRequest({DataType::UI, DataKey::ChangeNickName, m_nameInput->Input().Content()});
}
}
