/*
 * Declares the holder of the launcher's player data, which other code reads through IMailRuData.
 * Most getters return their field as it is, while the name and the identifier also log an error
 * when empty. The object is at the same time a node on the message bus, which is how purchase
 * answers reach it.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/IMailRuData.h"

namespace KV
{
class IDataHandler;
class IWebPageManager;

/// The player's identity in a build for the Mail.Ru launcher. It also opens the launcher's payment page.
class MailRuUserData final : public NodeSenderBase, public virtual IMailRuData
{
public:
    std::string AppID() const override { return m_appId; }
    std::string UserName() const override;
    std::string UserID() const override;
    std::string Token() const override { return m_token; }
    std::string Locale() const override { return m_locale; }
    std::string Currency() const override { return m_currency; }
    void GetCommandArgs() { m_isInitiated = true; }
    bool IsInitiated() const { return m_isInitiated; }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OpenPaymentPage(const engine::Params& answer);

    std::string m_appId;
    std::string m_userId;
    std::string m_userName;
    std::string m_token;
    // This and the currency are defaults, which hold unless the fields of the scene data replace
    // them.
    std::string m_locale = "ru-RU";
    std::string m_currency = "RUB";
    bool m_isInitiated = false;

    engine::Injected<IDataHandler> m_dataHandler;
    // Opens the payment address that comes with a purchase answer.
    engine::Injected<IWebPageManager> m_webPageManager;
};
}
