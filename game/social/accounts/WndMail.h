#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class VNInput;

/// The form for an e-mail account, with one tab for logging in and one for registering.
class WndMail : public VNController
{
public:
    enum class Tab
    {
        Registration = -1,
        Login = 1,
    };

    void ChangeTab(Tab tab);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void StepLate() override;

protected:
    /// View indices in the templates of this window and of WndLogin.
    enum class Button
    {
        Facebook = 0,
        Vkontakte = 1,
        UseMail = 2,
        Odnoklassniki = 3,
        Quit = 55,
        QuitOrBack = 66,
        OtherTab = 98,
        SkipOrRecover = 99,
        Confirm = 100,
    };

    static void SetEnabled(VNController& part, bool enabled);
    virtual void OnRegistered();
    /// Enables the buttons that fit what is typed.
    virtual void CheckInput();
    void WatchInput(VNInput& input);

    engine::Ref<VNInput> m_mailInput1;   // the address
    engine::Ref<VNInput> m_mailInput2;   // the password
    engine::Ref<VNController> m_buttonB;   // confirms
    engine::Ref<VNController> m_buttonM;   // recovers the password
    engine::Ref<VNController> m_buttonT;   // changes the tab

private:
    void OnTyped(std::string) { CheckInput(); }
    void OnSubmitted(std::string);
    std::string Address() const;
    void Confirm();
    void SendForm();
    void AskToLeaveGarage();

    Tab m_mailTab = Tab::Registration;
    bool m_leavesGarage = false;   // the player has agreed to lose it
};
}
