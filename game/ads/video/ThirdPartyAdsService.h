#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/ads/AdsShowingMode.h"
#include "game/interfaces/ads/IAdsService.h"

namespace engine
{
class Json;
}

namespace KV
{
class ILogger;
class IProfile;
class IRoutineManager;

/// An advertising network as ThirdPartyAdsManager uses it.
class ThirdPartyAdsService : public engine::Component, public virtual IAdsService
{
public:
    using ClosingCallback = std::function<void(bool hasShown)>;

    /// The game server's key for this service.
    const std::string& ParsingKey() const { return m_parsingKey; }
    AdsShowingMode ShowingMode() const { return m_showingMode; }
    /// From { "beforeBattle", "afterBattle", "onQuit" }.
    void Setup(const engine::Json& settings);

    /// False when the service takes no part.
    virtual bool Initialize(IProfile& profile, IRoutineManager& routineManager, ILogger& logger) = 0;
    virtual void Terminate() = 0;
    virtual void Show() = 0;

    void SetClosingCallback(ClosingCallback callback) { m_closingCallback = std::move(callback); }
    void Fields(engine::FieldList& fields) override;

protected:
    /// Answers each callback once.
    void Close(bool hasShown);

private:
    std::string m_parsingKey;
    AdsShowingMode m_showingMode = AdsShowingMode::Nowhere;
    ClosingCallback m_closingCallback;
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
