/*
 * Declares the controller that ties the advertising networks, the UI and the game server together.
 * It holds the state of one video at a time: m_rewardId is set when a wait begins and read when
 * the start and end are reported. The networks are collected once, after the server data arrives,
 * and the offers are replaced from outside through SetAdvertisingData.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IAdvertisingController.h"

namespace KV
{
class AdsData;
class IAdsHost;
class IAdsMS;
class IAdsVideo;
class IChartboost;
class IDataHandler;
class IGameData;
class IProfile;
class ISender;
class ITapJoy;
class IUI;
class RewardData;
enum class AdsPlacementName : int;
enum class AdvertisingSwowStatus : int;
enum class DataKey : int;

/// Runs rewarded and forced videos after a battle on the first network that has one, and tells the game server when a
/// video starts and ends and which reward the player takes.
class AdvertisingController final : public NodeSenderBase, public virtual IAdvertisingController
{
public:
    engine::Ref<AdsData> AdvertisingData() const override { return m_advertisingData; }
    // May be given null, which means no offers; the methods that read the data test for it.
    void SetAdvertisingData(engine::Ref<AdsData> data) override { m_advertisingData = data; }
    // Sends the current m_rewardId to the server, so that must be set first, as the waiting
    // routine does.
    void ShowAdByPlacement(AdsPlacementName placement) override;
    void RequestAdsAllByPlacement(AdsPlacementName placement) override;
    // Stored for callers only; the controller's own flow doesn't consult it.
    bool NeedShowAds() const override { return m_needShowAds; }
    void SetNeedShowAds(bool needed) override { m_needShowAds = needed; }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    static constexpr int forcedVideo = -1;   // in place of a reward's id

    std::vector<engine::Ref<ISender>> Senders() const;
    void Init();
    void Start();
    void WatchFor(int slot);
    engine::Routine WaitingContentReadyAndSwowAdByPlacement(AdsPlacementName placement, int rewardId);
    void ReportOwn(AdvertisingSwowStatus status);
    void OnShowStatus(AdvertisingSwowStatus status);
    void Claim(const RewardData& reward, int vehicleID);
    void Request(DataKey key, const engine::OrderedMap<std::string, int>& form);
    void OnAnswer(const engine::Params& answer);
    void Tell(const char* text);

    // Set by the first Init and not cleared again.
    bool m_isInited = false;
    int m_rewardId = forcedVideo;   // of the present video
    // Empty until Init. Its front element is the network the routine waits for.
    std::vector<engine::Ref<IAdsVideo>> m_adsProviderModule;   // by priority
    engine::Ref<AdsData> m_advertisingData;
    bool m_needShowAds = false;

    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IProfile> m_profile;
    // Optional, so it may be null; Init skips a network without a module.
    engine::Injected<IAdsMS> m_adsMS{engine::Optional};
    engine::Injected<ITapJoy> m_tapjoy;
    engine::Injected<IAdsHost> m_hostAds;
    engine::Injected<IChartboost> m_chartBoost;
};
}
