/*
 * Runs the e-mail account form: it watches two text fields, keeps the buttons in step with what is
 * typed and turns the result into events for login, registration or password recovery. Each change
 * of a field leads to CheckInput, and ChangeTab ends there too, since the tab decides part of the
 * outcome. Enter clicks the confirm button, so key and mouse meet in Confirm, which may first ask
 * whether the player gives up his garage. That answer comes back later through KELEventHandler,
 * which then sends the form.
 */
#include "game/social/accounts/WndMail.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/ui/framework/core/VNInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndMail)

void WndMail::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("mailInput1", m_mailInput1)("mailInput2", m_mailInput2);
    fields("buttonB", m_buttonB)("buttonM", m_buttonM)("buttonT", m_buttonT);
}

void WndMail::Init()
{
    View().SetWidget("Text", KELGUI::Localize("UI_YourRegion") + " " + m_profile->Region());
    WatchInput(*m_mailInput1);
    WatchInput(*m_mailInput2);
    m_mailInput1->Input().SetContent(m_profile->PlayerEmail());
    // Comes last: it ends in CheckInput, so the buttons already fit the address filled in above.
    ChangeTab(Tab::Registration);
}

void WndMail::WatchInput(VNInput& input)
{
    // OnTyped calls the virtual CheckInput, so a derived window applies its own rules to the same
    // fields.
    input.Input().Changed.Add(Bind<&WndMail::OnTyped>(this));
    input.Input().Submitted.Add(Bind<&WndMail::OnSubmitted>(this));
}

/// While the button can't be pressed yet, the player types on.
void WndMail::OnSubmitted(std::string)
{
    // Enter would otherwise confirm the form that lies behind an open message box or the locker.
    if (KELGUI::WindowExists(KELWindow::MessageBox) || KELGUI::WindowExists(KELWindow::Locker))
        return;
    // Null if nothing is selected or the selection is no text field, hence the test below.
    const Ref<TextField> field = Selection::Current().As<TextField>();
    if (!m_buttonB->View().IsEnabled() && field)
        field->Focus();
    else
        m_buttonB->View().Click();
}

/// The Tab key goes to the other field, after this frame's letters have reached the one that is left.
void WndMail::StepLate()
{
    if (!Keyboard::Pressed(Key::Tab))
        return;
    TextField &address = m_mailInput1->Input(), &password = m_mailInput2->Input();
    // The else matters: a second plain test would find the password focused by now and send the
    // focus straight back.
    if (address.HasFocus())
        password.Focus();
    else if (password.HasFocus())
        address.Focus();
}

void WndMail::SetEnabled(VNController& part, bool enabled)
{
    // A part that isn't open yet can't take the event, so its state is stored for the start. That
    // flag means the opposite, hence the negation.
    if (part.View().IsOpened())
        part.View().Perform(enabled ? KELViewEvent::Enable : KELViewEvent::Disable);
    else
        part.View().SetDisableOnStart(!enabled);
}

/// Without the blanks that pasting or a phone's keyboard leaves around it.
std::string WndMail::Address() const { return std::string(Trimmed(m_mailInput1->Input().Content())); }

void WndMail::CheckInput()
{
    constexpr size_t shortest = 4;
    const std::string address = Address();
    const bool hasAt = address.find('@') != std::string::npos;
    const size_t addressLength = CountCharacters(address);
    const size_t passwordLength = CountCharacters(m_mailInput2->Input().Content());
    // Lengths count characters, not bytes, and the address is measured without its outer blanks
    // while the password keeps them. "a@bc" with the password "1234" is enough here.
    SetEnabled(*m_buttonB, hasAt && addressLength >= shortest && passwordLength >= shortest);
    // Needs no password, but a fifth character in the address: "a@bc" leaves it disabled, "a@bcd"
    // enables it on the login tab.
    SetEnabled(*m_buttonM, m_mailTab == Tab::Login && hasAt && addressLength > shortest);
}

void WndMail::ChangeTab(Tab tab)
{
    struct Texts
    {
        const char *title, *password, *otherTab;
    };
    constexpr Texts login{"UI_Email_Login", "UI_Placeholder_Password", "UI_Account_Not"};
    constexpr Texts registration{"UI_Email_Registration", "UI_Placeholder_Password_Think", "UI_Account_Yes"};
    constexpr Texts change{"UI_Email_Change", "UI_Placeholder_Password_New", "UI_Account_Another"};

    m_mailTab = tab;
    // Two tabs share three sets of texts: registering with an already confirmed address counts as
    // changing the login.
    const bool isLogin = tab == Tab::Login, changesLogin = !isLogin && m_profile->PlayerEmailConfirmed();
    const Texts& texts = isLogin ? login : changesLogin ? change : registration;
    View().SetWidget("Title", texts.title);
    View().EnableWidget("Note", changesLogin);
    View().EnableWidget("Text", !changesLogin);
    m_mailInput2->Input().SetSecret(isLogin);   // a slip in a new password would show too late
    // This button names the tab it leads to, not the one that is shown.
    m_buttonT->View().SetWidget("Text", isLogin ? "UI_Registration" : "UI_Input");
    m_buttonT->View().SetWidget("Title", texts.otherTab);
    m_mailInput2->View().SetWidget("Hint", texts.password);
    CheckInput();
}

void WndMail::KELEventHandler(KELEvent event, KELParams& param)
{
    VNController::KELEventHandler(event, param);
    // Virtual, so WndLogin can react to the sent confirmation in its own way.
    if (event == KELEvent::SentConfirmationRequestByEmail)
        OnRegistered();
    else if (event == KELEvent::MessageBoxResult && param.Get<MessageBoxType>() == MessageBoxType::LeaveGarage &&
        param.Bool())
    {
        // Set before sending, so that Confirm doesn't put the same question again.
        m_leavesGarage = true;
        SendForm();
    }
}

void WndMail::OnRegistered() { KELGUI::Hide({KELWindow::Mail}); }

void WndMail::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    switch (e.IndexAs<Button>())
    {
    case Button::Quit:
        return WndMessageBox::MB_Quit();
    case Button::QuitOrBack:
        return NIMBOManager::NavigateBack();
    case Button::OtherTab:
        return ChangeTab(m_mailTab == Tab::Login ? Tab::Registration : Tab::Login);
    case Button::SkipOrRecover:
        return KELGUI::Event(KELEvent::RequestPassRecoveryFromEmail, {TypeExternalPlatform::Mail, Address()});
    case Button::Confirm:
        return Confirm();
    default:
        return;
    }
}

/// Signing in to another account replaces the garage that is open here, and only its own address opens that again. Who
/// has yet to drive his first battle has none.
void WndMail::Confirm()
{
    // Letter case and outer blanks make no difference. With no address in the profile, whatever is
    // typed counts as another account.
    const bool leavesGarage =
        m_profile->BattleTutorialCompleted() && Lower(Address()) != Lower(m_profile->PlayerEmail());
    if (m_mailTab == Tab::Login && leavesGarage && !m_leavesGarage)
        AskToLeaveGarage();
    else
        SendForm();
}

void WndMail::SendForm()
{
    // Fields are read at this moment, which may be after the message box was answered.
    KELGUI::Event(m_mailTab == Tab::Login ? KELEvent::PlatformLogin : KELEvent::PlatformRegister,
        {TypeExternalPlatform::Mail, Address(), m_mailInput2->Input().Content()});
}

void WndMail::AskToLeaveGarage()
{
    // Occupied slots: 8 slots with 3 empty ones give 5 cars.
    const int cars = m_profile->HangarSlots() - m_profile->EmptySlots();
    Currency& balance = m_profile->Balance();
    // Names and addresses are the player's own text, so they are escaped before they go into a
    // text with markup.
    const std::string wayBack = KELGUI::Localize(
        m_profile->PlayerEmailConfirmed() ? "UI_MB_LeaveGarage_WayBack" : "UI_MB_LeaveGarage_NoWayBack",
        EscapeMarkup(m_profile->PlayerEmail()));
    const std::string text = Format(KELGUI::Localize("UI_MB_LeaveGarage_Text"), EscapeMarkup(m_profile->PlayerName()),
        cars, KELTools::CurrencyFormat(balance.Silver()), KELTools::CurrencyFormat(balance.Gold()), wayBack);
    // Returns without an answer; it arrives as MessageBoxResult in KELEventHandler, recognised by
    // the LeaveGarage type.
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::LeaveGarage, "UI_MB_LeaveGarage_Title", text, "UI_MB_LeaveGarage_Yes", "UI_Cancel"});
}
}
