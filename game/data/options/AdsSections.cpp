/*
 * Copies sections of the server's options into GameOptions, with a default for each missing plain
 * value. The methods don't depend on each other. ReadInterstitials also hands settings to
 * ThirdPartyAdsManager, so its effect goes beyond the options object.
 */
#include "engine/base/Format.h"
#include "game/core/json/Extract.h"
#include "game/data/options/OptionsReader.h"
#include "game/interfaces/ads/ThirdPartyAdsManager.h"
#include "game/interfaces/data/IDevelopmentData.h"

using namespace engine;

// The sections for advertising and cross-promotion
namespace KV
{
void OptionsReader::ReadVideos(const Json& section, GameOptions& options)
{
    options.maxAdsWatches = ExtractOrDefault(section, "maxAdsWatches", 0);
    const Json& list = section["adsVideoSetting"];
    if (!list.IsList())
        throw std::invalid_argument(Format("'adsVideoSetting' is {0}", list.Write()));
    // The raw list keeps the disabled entries too; the sorted one below has only those enabled.
    options.adsVideoSettingsListObj = list;
    for (const Json& entry : list.Items())
    {
        AdsVideoSetting setting(entry, m_developmentData->Platform());
        if (setting.Enable)
            options.adsVideoSettings.push_back(setting);
    }
    // The lowest Prioritet comes first, and equal ones keep the order of the list: A with 2, B
    // with 1 and C with 2 become B, A, C.
    std::ranges::stable_sort(options.adsVideoSettings, {}, &AdsVideoSetting::Prioritet);
}

void OptionsReader::ReadTapjoy(const Json& section, GameOptions& options)
{
    options.tapJoyAndroidSdkKey = ExtractOrDefault(section, "androidSdkKey", "");
    options.tapJoyAndroidGcmSenderId = ExtractOrDefault(section, "androidGcmSenderId", "");
    options.tapJoyIosSdkKey = ExtractOrDefault(section, "iosSdkKey", "");
}

void OptionsReader::ReadInterstitials(const Json& section, GameOptions& options)
{
    options.isTapJoyEnabled = ExtractOrDefault(section["TapJoy"], "show", false);
    // A service that the section doesn't mention is not set up at all.
    for (const char* service : {"HostAds", "ChartBoost"})
        if (const Json* settings = section.Find(service))
            ThirdPartyAdsManager::SetupService(service, *settings);
}

void OptionsReader::ReadOtherGames(const Json& section, GameOptions& options)
{
    for (const auto& [id, offer] : section["games"].Members())
        options.gamesOffers.push_back(Korvane::Offers::GameOffer::fromDictionary(id, offer));
}
}
