#pragma once

#include "engine/base/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"

namespace KV
{
class IDevelopmentData;
class IGameData;
class IServerList;
class IUI;
namespace Signals
{
class BundlesLoadedSignal;
}

/// Once a game server is approved, brings the game's content up to date and shows how far it is.
class AssetBundlesLoader final : public NodeSenderBase, public virtual IAssetBundlesLoader
{
public:
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    bool Loaded() const override { return m_summaryProgress == 1; }
    float SummaryProgress() const { return m_summaryProgress; }

private:
    engine::Routine Load(std::string serverUrl);
    engine::Routine Download();
    void ShowProgress(int64_t done, int64_t full);

    float m_summaryProgress = 0;   // of the bytes to download; 1 once everything is loaded

    engine::Injected<IServerList> m_serverList;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;
    engine::Injected<Signals::BundlesLoadedSignal> m_bundlesLoaded;
};
}
