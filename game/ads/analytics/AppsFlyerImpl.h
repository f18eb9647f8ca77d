/*
 * Declares the component that stands between the game's tracking calls and the attribution sink.
 * Events that need only a player id are built inline through TrackPlayer, the others in the source
 * file, and both kinds leave through TrackRichEvent. Conversion data takes a path of its own: a
 * sink callback fills m_conversionData, and Reaction starts the upload.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/ads/analytics/AttributionNames.h"
#include "game/ads/analytics/EventSink.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"

namespace engine
{
// Used only by reference here, so a declaration is enough; code that passes a price needs the full
// type.
class Decimal;
}

namespace KV
{
class IDevelopmentData;
class ILogger;
class IProfile;

/// Install attribution: reports purchases and progress, and passes the installation's conversion data on to the game
/// server when the profile allows that.
class AppsFlyerImpl final : public engine::Component, public virtual ISubscriber, public virtual IAppsFlyerImpl
{
public:
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override;
    void TrackGoldTankPurchase(const std::string& productID, const std::string& price) override;
    void TrackSilverTankPurchase(const std::string& productID, const std::string& price) override;
    void TrackPurchase(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) override;
    void TrackPurchaseNotValidated(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) override;
    void TrackPurchaseFailed(const std::string& productID, const std::string& reason,
        const std::string& isoCurrencyCode, const engine::Decimal& price) override;
    void TrackBattleTutorStart(int playerID) override { TrackPlayer(AFInAppEventType::BATTLE_TUTOR_START, playerID); }
    void TrackBattleTutorComplete(int playerID) override
    {
        TrackPlayer(AFInAppEventType::BATTLE_TUTOR_COMPLETE, playerID);
    }
    // The name has to match the interface's letter for letter, since override accepts no other.
    void TrackHangarTutorComplere(int playerID) override
    {
        TrackPlayer(AFInAppEventType::HANGAR_TUTOR_COMPLETE, playerID);
    }
    void TrackDailyBonus(int playerID) override { TrackPlayer(AFInAppEventType::GET_DAILY_BONUS, playerID); }
    void TrackLevelAchieved(int playerID, int level) override;
    void TrackBattleComplete(int playerID, int battleAmount) override;
    // Open to callers as well, for events that have no method of their own.
    void TrackRichEvent(const std::string& name, const EventSink::Values& values) override;

    std::string Description() const override { return "[AppsFlyer]"; }
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void TrackPlayer(const std::string& name, int playerID);
    // Checks nothing itself: Reaction makes sure that there is data, that the profile allows it
    // and that no request is running.
    void SendConversionData();
    // Picks one of the three ids below by platform.
    const std::string& AppID() const;

    std::string m_appIdIOS, m_appIdAndroid, m_appIdUWP;
    std::string m_developerKey;   // empty until the game has an account at such a service
    // Empty until the sink raises ConversionDataReceived, and nothing is sent while it is empty.
    std::string m_conversionData;
    // True from the start of an upload until its reply, so that profile updates in between don't
    // start a second one.
    bool m_isNetworkTransferInProgress = false;

    engine::Injected<EventSink> m_sink{"attribution"};
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<ILogger> m_logger{"adsServices"};
};
}
