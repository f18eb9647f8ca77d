#pragma once

#include "engine/base/Value.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"

namespace KV
{
class AssetBundleDownloader;
class IDevelopmentData;
class IGameData;
class IServerList;
class IUI;
namespace Signals
{
class BundlesLoadedSignal;
}

/// Updates the local bundles once a game server is approved, and reports the progress to the loader window.
class AssetBundlesLoader final : public NodeSenderBase, public virtual IAssetBundlesLoader
{
public:
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    bool Loaded() const override { return m_summaryProgress == 1; }
    float SummaryProgress() const { return m_summaryProgress; }

    /// Points the bundle manager at the development server, which the setting "content.developmentAddress" names.
    static void SetUrlForDevelopmentBuild(const std::string& game, const std::string& version);
    /// Logs the message, formatted with the values, behind this service's prefix.
    static void Log(std::string_view message, const engine::ValueList& values = {});

private:
    engine::Routine Load(std::string serverUrl);
    engine::Routine Download();
    void ShowProgress(const AssetBundleDownloader& downloader);

    float m_summaryProgress = 0;   // the share of the bytes downloaded; 1 once everything is loaded

    engine::Injected<IServerList> m_serverList;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;
    engine::Injected<Signals::BundlesLoadedSignal> m_bundlesLoaded;
};
}
