/*
 * Turns the game's purchases and progress into named events with text values, and hands them to
 * the sink through TrackRichEvent. Separately, it keeps the conversion data that the sink raises
 * and posts it to the game server. That data waits in a member until a ProfileUpdated message
 * arrives while the profile allows sending and no earlier request is running. StepStart has to run
 * first, since it connects both the profile and the sink.
 */
#include "game/ads/analytics/AppsFlyerImpl.h"

#include "engine/base/App.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AppsFlyerImpl)

namespace AFName = AFInAppEventParameterName;

void AppsFlyerImpl::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("appIdIOS", m_appIdIOS)("appIdAndroid", m_appIdAndroid)("appIdUWP", m_appIdUWP);
    fields("developerKey", m_developerKey);
}

const std::string& AppsFlyerImpl::AppID() const
{
    const std::string platform = m_developmentData->Platform();
    // Platforms other than "ios" and "wsa" get the Android id. The result refers to a member, so
    // it lives as long as this component.
    return platform == "ios" ? m_appIdIOS : platform == "wsa" ? m_appIdUWP : m_appIdAndroid;
}

void AppsFlyerImpl::StepStart()
{
    m_logger->Verbose(this, "Created");
    m_profile->AddSubscriber(*this);
    // Added before Configure, so that data raised during that call is caught too. It is only
    // stored here; Reaction decides when it is sent.
    m_sink->ConversionDataReceived.Add(this, [this](const std::string& data) {
        m_logger->Log(this, "Got convertion data: {0}", data);
        m_conversionData = data;
    });
    // EventSink::Listed masks the value named "key" in the log. Under another name the developer
    // key would be written out.
    m_sink->Configure(
        {{"appId", AppID()}, {"key", m_developerKey}, {"debug", App::IsDevelopment() ? "true" : "false"}});
}

void AppsFlyerImpl::StepDestroy()
{
    // Either reference may already be empty when this object goes, so both are checked.
    if (m_logger)
        m_logger->Verbose(this, "Destroyed");
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}

void AppsFlyerImpl::Reaction(Message message, Params&)
{
    // The data is kept after a reply, so after a failure the next profile update tries again, as
    // long as the profile allows it.
    if (message == Message::ProfileUpdated && m_profile->SendConversionAllowed() && !m_isNetworkTransferInProgress &&
        !m_conversionData.empty())
        SendConversionData();
}

void AppsFlyerImpl::SendConversionData()
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/appsflyer/conversion");
    request->Form.emplace_back("conversionData", m_conversionData);
    m_logger->Log(this, "Send conversion data to server...");
    // Set before the request starts, so that a reply can't be overtaken by it and leave the flag
    // standing.
    m_isNetworkTransferInProgress = true;
    // Serves as both callbacks, so the flag is cleared on success and on failure alike; HaveErrors
    // tells the two apart in the log.
    auto finish = [this](Http::Response& response) {
        m_isNetworkTransferInProgress = false;
        if (response.HaveErrors)
            m_logger->Error(this, "Send conversion data to server. FAILED");
        else
            m_logger->Log(this, "Send conversion data to server. SUCCESS");
    };
    Http::Manager::StartAsyncRequest(request, finish, finish);
}

// The other Track methods end here, directly or through TrackPlayer, so each event is logged once
// here before the sink gets it.
void AppsFlyerImpl::TrackRichEvent(const std::string& name, const EventSink::Values& values)
{
    m_logger->Log(this, "TrackRichEvent, {0};\neventValues = {1}", name, EventSink::Listed(values));
    m_sink->Send(name, values);
}

void AppsFlyerImpl::TrackPlayer(const std::string& name, int playerID)
{
    TrackRichEvent(name, {{AFAnalyticsParameterName::PLAYER_ID, std::to_string(playerID)}});
}

// The price goes out as REVENUE, as in TrackPurchase. Tank purchases and purchases that failed or
// weren't validated use PRICE instead.
void AppsFlyerImpl::TrackVipPurchase(const std::string& productCode, const std::string& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE_VIP,
        {{AFName::REVENUE, price}, {AFName::CONTENT_TYPE, "VIP"}, {AFName::CONTENT_ID, productCode}});
}

void AppsFlyerImpl::TrackGoldTankPurchase(const std::string& productID, const std::string& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE_TANK_GOLD, {{AFName::PRICE, price}, {AFName::CONTENT_ID, productID}});
}

void AppsFlyerImpl::TrackSilverTankPurchase(const std::string& productID, const std::string& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE_TANK_SILVER, {{AFName::PRICE, price}, {AFName::CONTENT_ID, productID}});
}

void AppsFlyerImpl::TrackPurchase(
    const std::string& productID, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE,
        {{AFName::REVENUE, price.ToText()}, {AFName::CURRENCY, isoCurrencyCode}, {AFName::CONTENT_ID, productID}});
}

void AppsFlyerImpl::TrackPurchaseNotValidated(
    const std::string& productID, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE_NOT_VALIDATED,
        {{AFName::PRICE, price.ToText()}, {AFName::CURRENCY, isoCurrencyCode}, {AFName::CONTENT_ID, productID}});
}

// Carries the same values as a purchase that wasn't validated, plus the reason.
void AppsFlyerImpl::TrackPurchaseFailed(
    const std::string& productID, const std::string& reason, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent(AFInAppEventType::PURCHASE_FAILED,
        {{AFName::PRICE, price.ToText()}, {AFName::CURRENCY, isoCurrencyCode}, {AFName::CONTENT_ID, productID},
            {AFName::REASON, reason}});
}

void AppsFlyerImpl::TrackLevelAchieved(int playerID, int level)
{
    TrackRichEvent(AFInAppEventType::LEVEL_ACHIEVED,
        {{AFAnalyticsParameterName::PLAYER_ID, std::to_string(playerID)}, {AFName::LEVEL, std::to_string(level)}});
}

// The number of battles travels as QUANTITY: 50 battles become the text "50".
void AppsFlyerImpl::TrackBattleComplete(int playerID, int battleAmount)
{
    TrackRichEvent(AFInAppEventType::BATTLE_COMPLETE,
        {{AFAnalyticsParameterName::PLAYER_ID, std::to_string(playerID)},
            {AFName::QUANTITY, std::to_string(battleAmount)}});
}
}
