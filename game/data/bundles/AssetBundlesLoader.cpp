/*
 * Waits for a server's approval, then updates the local bundles and starts the bundle manager on
 * them. Reaction takes the server's address from the message and runs Load, which sets the remote
 * address, awaits Download and only then initializes the manager, because its manifest has to be
 * in the local folder by then. During the download, ShowProgress sends the share to the loader
 * window each frame. The share becomes 1 only at the end of Load, and Loaded relies on that.
 */
#include "game/data/bundles/AssetBundlesLoader.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/data/bundles/AssetBundleDownloader.h"
#include "game/data/bundles/GameBundle.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
void AssetBundlesLoader::StepStart()
{
    m_serverList->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
}

void AssetBundlesLoader::StepDestroy()
{
    if (m_serverList)
        m_serverList->RemoveSubscriber(*this);
}

void AssetBundlesLoader::Reaction(Message message, Params& parameters)
{
    if (message != Message::ServerApproved)
        return;
    Event(Message::LayoutRequest, {KELWindow::Loader});
    RunRoutine(Load(PickByValue<std::string>(parameters)));
    // The share may still be 1 from an earlier load, and the window is then told so at once.
    if (Loaded())
        Event(Message::PreLoading, {true, 1.f});
}

void AssetBundlesLoader::SetUrlForDevelopmentBuild(const std::string& game, const std::string& version)
{
    AssetBundleManager::SetSourceAssetBundleURL(
        App::Setting("content.developmentAddress") + "/files/assets/" + game + "/" + version);
}

void AssetBundlesLoader::Log(std::string_view message, const ValueList& values)
{
    engine::Log::Info("[AssetBundleLoader] " + Format(message, values));
}

// Takes the address by value, because the routine is suspended and goes on after the caller's
// parameters may be gone.
Routine AssetBundlesLoader::Load(std::string serverUrl)
{
    while (!m_gameData->Inited())
        co_await NextFrame();
    std::string root = App::Setting("content.address");
    // The setting, when it is filled, takes precedence over the address that came with the
    // approval.
    AssetBundleManager::SetSourceAssetBundleURL(
        (root.empty() ? serverUrl : root) + "/assets/" + GameBundle(m_developmentData->Version()));
    engine::Log::Info("Assets Bundles URL: " + AssetBundleManager::BaseDownloadingURL());
    AssetBundleManager::SetLogMode(AssetBundleManager::LogMode::JustErrors);

    Routine download = Download();
    co_await download;
    Ref<AssetBundleLoadOperation> manifest = AssetBundleManager::Initialize();
    co_await Until(*manifest);
    if (!AssetBundleManager::AssetBundleManifestObject())
    {
        GameData::CriticalError("Can't download game assets.");
        co_return;
    }
    (*m_bundlesLoaded)();   // starts loading the audio services
    // No other line sets the share to 1, since ShowProgress stops at 0.99.
    m_summaryProgress = 1;
    Event(Message::PreLoading, {true, 1.f});
}

Routine AssetBundlesLoader::Download()
{
    // Has to be added before the manager is pointed at the local folder: its StepCreate copies the
    // manager's current address as the server's, and also sets the path that AssetsPath returns.
    Ref<AssetBundleDownloader> downloader = Here().Add<AssetBundleDownloader>();
    // From here on, bundles are read from the local files. What the manager downloads itself has no common limit.
    AssetBundleManager::SetSourceAssetBundleAbsolteDirectory(downloader->AssetsPath());
    // After a critical error in the downloader IsDone stays false, so Load does not get as far as
    // initializing the manager.
    while (!downloader->IsDone())
    {
        ShowProgress(*downloader);
        co_await NextFrame();
    }
    engine::Destroy(*downloader);
}

void AssetBundlesLoader::ShowProgress(const AssetBundleDownloader& downloader)
{
    constexpr float mebibyte = 1 << 20;
    constexpr float mostBeforeTheEnd = 0.99f;   // 1 lets start-up go on, and the manifests come after the last byte
    const float done = float(downloader.LoadingBytes()), full = float(downloader.LoadingBytesFull());
    // 30 of 40 MiB give 0.75, and 40 of 40 give 0.99. While no size is known the total is 0, and
    // the share keeps its last value instead of being divided by zero.
    if (full > 0)
        m_summaryProgress = std::min(done / full, mostBeforeTheEnd);
    const std::string text = downloader.IsStalled()
        ? KELGUI::Localize("UI_MB_ServerUnavailable")
        : Format("{0:f1} MiB / {1:f1} MiB", done / mebibyte, full / mebibyte);
    Event(Message::PreLoading, {text, m_summaryProgress});
}
}
