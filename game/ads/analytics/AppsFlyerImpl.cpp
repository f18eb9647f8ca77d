#include "game/ads/analytics/AppsFlyerImpl.h"

#include "engine/base/App.h"
#include "engine/base/Creatable.h"
#include "engine/base/Decimal.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/Manager.h"
#include "game/interfaces/data/Response.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AppsFlyerImpl)

void AppsFlyerImpl::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("appId", m_appId);
}

void AppsFlyerImpl::StepStart()
{
    m_profile->AddSubscriber(*this);
    m_sink->ConversionDataReceived.Add(this, [this](const std::string& data) {
        m_logger->Log(this, "Got convertion data: {0}", data);
        m_conversionData = data;
    });
    m_sink->Configure({{"appId", m_appId}, {"debug", App::IsDevelopment() ? "true" : "false"}});
}

void AppsFlyerImpl::StepDestroy()
{
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}

void AppsFlyerImpl::Reaction(Message message, Params&)
{
    if (message == Message::ProfileUpdated && m_profile->SendConversionAllowed() && !m_isNetworkTransferInProgress &&
        !m_conversionData.empty())
        SendConversionData();
}

void AppsFlyerImpl::SendConversionData()
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/appsflyer/conversion");
    request->Form.emplace_back("conversionData", m_conversionData);
    m_logger->Log(this, "Send conversion data to server...");
    m_isNetworkTransferInProgress = true;
    auto finish = [this](Http::Response& response) {
        m_isNetworkTransferInProgress = false;
        if (response.HaveErrors)
            m_logger->Error(this, "Send conversion data to server. FAILED");
        else
            m_logger->Log(this, "Send conversion data to server. SUCCESS");
    };
    Http::Manager::StartAsyncRequest(request, finish, finish);
}

void AppsFlyerImpl::TrackRichEvent(const std::string& name, const EventSink::Values& values)
{
    m_sink->Send(name, values);
}

void AppsFlyerImpl::TrackPlayer(const std::string& name, int playerID)
{
    TrackRichEvent(name, {{"player_id", std::to_string(playerID)}});
}

void AppsFlyerImpl::TrackVipPurchase(const std::string& productCode, const std::string& price)
{
    TrackRichEvent(
        "af_purchase_vip", {{"af_revenue", price}, {"af_content_type", "VIP"}, {"af_content_id", productCode}});
}

void AppsFlyerImpl::TrackGoldTankPurchase(const std::string& productID, const std::string& price)
{
    TrackRichEvent("purchase_tank_gold", {{"af_price", price}, {"af_content_id", productID}});
}

void AppsFlyerImpl::TrackSilverTankPurchase(const std::string& productID, const std::string& price)
{
    TrackRichEvent("purchase_tank_silver", {{"af_price", price}, {"af_content_id", productID}});
}

void AppsFlyerImpl::TrackPurchase(
    const std::string& productID, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent("af_purchase",
        {{"af_revenue", price.ToText()}, {"af_currency", isoCurrencyCode}, {"af_content_id", productID}});
}

void AppsFlyerImpl::TrackPurchaseNotValidated(
    const std::string& productID, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent("purchase_not_validated",
        {{"af_price", price.ToText()}, {"af_currency", isoCurrencyCode}, {"af_content_id", productID}});
}

void AppsFlyerImpl::TrackPurchaseFailed(
    const std::string& productID, const std::string& reason, const std::string& isoCurrencyCode, const Decimal& price)
{
    TrackRichEvent("purchase_failed",
        {{"af_price", price.ToText()}, {"af_currency", isoCurrencyCode}, {"af_content_id", productID},
            {"reason", reason}});
}

void AppsFlyerImpl::TrackLevelAchieved(int playerID, int level)
{
    TrackRichEvent("af_level_achieved", {{"player_id", std::to_string(playerID)}, {"af_level", std::to_string(level)}});
}

void AppsFlyerImpl::TrackBattleComplete(int playerID, int battleAmount)
{
    TrackRichEvent(
        "battle_complete", {{"player_id", std::to_string(playerID)}, {"af_quantity", std::to_string(battleAmount)}});
}
}
