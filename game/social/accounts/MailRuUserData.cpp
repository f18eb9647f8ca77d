/*
 * Provides the player's identity from fields filled by the scene data, and handles the answers to
 * cash purchases. Once StepStart has subscribed to the data handler, a DataResponse for a purchase
 * leads from Reaction to OpenPaymentPage, which takes the address of the page from the answer and
 * has it opened.
 */
#include "game/social/accounts/MailRuUserData.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IWebPageManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MailRuUserData)

void MailRuUserData::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("appId", m_appId)("userId", m_userId)("userName", m_userName)("token", m_token);
    fields("locale", m_locale)("currency", m_currency);
}

void MailRuUserData::StepStart()
{
    // Both directions are linked: the handler receives this object's events, and this object
    // receives the handler's responses.
    AddSubscriber(m_dataHandler.TheRef());
    m_dataHandler->AddSubscriber(*this);
}

void MailRuUserData::StepDestroy()
{
    // Only the subscription held by the other object is withdrawn, and the handler may be absent
    // by now.
    if (m_dataHandler)
        m_dataHandler->RemoveSubscriber(*this);
}

std::string MailRuUserData::UserName() const
{
    // An empty name is logged but still returned, so callers must be ready for it. UserID does the
    // same.
    if (m_userName.empty())
        Log::Error("[MailRu] personalName is empty!");
    return m_userName;
}

std::string MailRuUserData::UserID() const
{
    if (m_userId.empty())
        Log::Error("[MailRu] userId is empty!");
    return m_userId;
}

void MailRuUserData::Reaction(Message message, Params& parameters)
{
    if (message != Message::DataResponse)
        return;
    const DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::BuyProductForCashGC)
        OpenPaymentPage(parameters);
    else if (key == DataKey::BuyProductForCashGCFinalize)
        Log::Error(Format("BuyProductForCashGCFinalize! {0}", PickByValue<bool>(parameters)));
}

void MailRuUserData::OpenPaymentPage(const Params& answer)
{
    if (!PickByValue<bool>(answer))
        return Log::Error("BuyProductForCashGC: FAILED!");
    Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    // The JSON may come inside a JsonPrefs or directly. A missing address is expected to read as
    // empty text, which ends the purchase here with a log entry.
    const std::string url = (document ? document->Data() : PickByValue<Json>(answer))["url"].Text();
    if (url.empty())
        return Log::Error("BuyProductForCashGC: answer doesn't have URL for open payment window!");
    m_webPageManager->OpenURL(url);
}
}
