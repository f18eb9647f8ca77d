#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/ads/AdsShowingMode.h"
#include "game/interfaces/ads/IAdsService.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDevelopmentData;
class ILogger;
class IProfile;
class IRoutineManager;

/// An advertising network as ThirdPartyAdsManager uses it.
class ThirdPartyAdsService : public engine::Component, public virtual IAdsService
{
public:
    using ClosingCallback = std::function<void(bool hasShown)>;

    struct AdsSettings
    {
        AdsShowingMode ShowingMode = AdsShowingMode::Nowhere;

        /// From { "beforeBattle", "afterBattle", "onQuit" }.
        static AdsSettings Parse(const engine::Json& settings);
    };

    /// The game server's key for this service.
    const std::string& ParsingKey() const { return m_parsingKey; }
    virtual const AdsSettings& Settings() const { return m_settings; }
    virtual void Setup(const AdsSettings& settings) { m_settings = settings; }
    virtual bool IsSupportedOnCurrentPlatform() const;

    /// Returns whether the service takes part.
    virtual bool Initialize(IProfile& profile, IRoutineManager& routineManager, ILogger& logger) = 0;
    virtual void Terminate() = 0;
    virtual void Show() = 0;

    void SetClosingCallback(ClosingCallback callback) { m_closingCallback = std::move(callback); }
    void Fields(engine::FieldList& fields) override;

protected:
    /// Runs the closing callback, at most once.
    void Close(bool hasShown);

private:
    std::string m_parsingKey;
    std::vector<std::string> m_supportedPlatforms;
    AdsSettings m_settings;
    ClosingCallback m_closingCallback;

    engine::Injected<IDevelopmentData> m_developmentData{engine::Optional};
};

/// The engine's own network. There is none, so it never takes part.
class HostAdsService final : public ThirdPartyAdsService
{
public:
    bool Initialize(IProfile&, IRoutineManager&, ILogger&) override { return false; }
    void Terminate() override {}
    void Show() override { Close(false); }
};
}
