/*
 * Loads a server's manifest in a routine and then works through a download queue in StepFrame. A
 * derived class awaits LoadRemoteManifest, queues its files and calls BeginDownloads last, because
 * an empty queue would count as done from then on. A task goes from the queue to the working tasks
 * and, if it fails, through the waiting tasks back to the queue's end. Once these three lists are
 * empty, the last tasks become the queue, and when they are through too, m_isDone is set.
 */
#include "game/data/bundles/AssetBundleDownloaderAbstract.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Json.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/World.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
void AssetBundleDownloaderAbstract::StepCreate()
{
    m_baseRemoteUri = AssetBundleManager::BaseDownloadingURL();
    // Makes the manifest's address differ between runs, so that a cache on the way does not answer
    // with an old one: 6699 gives "?=1A2B". Bundle addresses go without it.
    m_cacheInvalidationRandomQueryString = Format("?={0:X1}", Random::Global().Range(0, INT32_MAX));
}

std::string AssetBundleDownloaderAbstract::ManifestUri(const std::string& ending) const
{
    return m_baseRemoteUri + bundlePlatform + ending + m_cacheInvalidationRandomQueryString;
}

int64_t AssetBundleDownloaderAbstract::SizeOf(const Json& sizes, const std::string& bundle)
{
    // A negative size becomes 0, which stands for unknown, and so can't lower the total.
    return std::max<int64_t>(sizes[bundle]["size"].Whole(), 0);
}

/// Fetches with up to four tries. A refusal by the server is not retried.
Routine AssetBundleDownloaderAbstract::Fetch(std::string uri, std::string file, double pause)
{
    for (int tries = 1;; ++tries)
    {
        m_fetched = Send({.Url = uri, .SaveTo = file});
        co_await Until(m_fetched);
        if (DownloadFileTask::HasArrived(m_fetched))
            co_return;
        const std::string transportError = m_fetched.TransportError();
        const std::string error = transportError.empty() ? m_fetched.Reason() : transportError;
        // The fourth failure is the last. A status from 0 to 499 ends it at once, while 503 or a
        // negative status leads to another try.
        if (tries > 3 || (m_fetched.Status() >= 0 && m_fetched.Status() < 500))
        {
            Log::Error(Format("[AssetBundleDownloader] Can't load {0}: {1}", uri, error));
            co_return;
        }
        Log::Warning(Format("[AssetBundleDownloader] Error while loading {0}: {1}", uri, error));
        Log::Warning("[AssetBundleDownloader] Try to redownload...");
        if (pause > 0)
            co_await RealSeconds(pause);
    }
}

std::string AssetBundleDownloaderAbstract::RemoteManifestFile()
{
    return App::DataFolder() / "cache" / "server manifest";
}

Routine AssetBundleDownloaderAbstract::LoadRemoteManifest()
{
    const std::string file = RemoteManifestFile();
    Routine bundle = Fetch(ManifestUri(""), file, 1);
    co_await bundle;
    if (!DownloadFileTask::HasArrived(m_fetched))
        co_return;
    Ref<Bundle> opened = Bundle::Open(file);
    if (!opened)
        Log::Error(Format("[AssetBundleDownloader] {0} is not a valid asset bundle.", ManifestUri("")));
    Ref<AssetBundleManifest> manifest = AssetBundleManifest::Read(opened);
    if (!manifest)
        co_return;

    Routine text = Fetch(ManifestUri(".json"), "", 0);
    co_await text;
    // Sizes are optional: if this text can't be parsed, the bundles are still listed, with the
    // size 0.
    Json sizes = Json::Parse(m_fetched.Body()).value_or(Json());
    m_remoteBundles.emplace();
    for (const AssetBundleManifest::Entry& entry : manifest->Bundles())
        m_remoteBundles->push_back({entry.name, m_baseRemoteUri + entry.name, entry.hash, SizeOf(sizes, entry.name)});
}

void AssetBundleDownloaderAbstract::Download(const Bundleinfo& bundle, const std::string& file)
{
    m_loadingFullBytes += bundle.size;
    m_tasksQueue.emplace_back(bundle.pathOrUri, file, bundle.size, true);
}

void AssetBundleDownloaderAbstract::DownloadManifestsLast(const std::string& manifestFile)
{
    m_lastTasks.emplace_back(ManifestUri(""), manifestFile, 0, true);
    m_lastTasks.emplace_back(ManifestUri(".json"), manifestFile + ".json", 0, false);
}

void AssetBundleDownloaderAbstract::BeginDownloads()
{
    m_initDone = true;
    m_stalledFor = 0;
}

void AssetBundleDownloaderAbstract::StepFrame()
{
    // Counted even before the queue is built, so that IsStalled also notices a manifest that does
    // not come.
    m_stalledFor += Time().RealFrameTime();
    if (!m_initDone)
        return;
    FinishTasks();
    // FinishTasks may have given up. Going on would start queued tasks again, or take the emptied
    // lists for a finished download.
    if (!m_initDone)
        return;
    // Waiting tasks count too, so one failed bundle holds back the manifests until it has arrived.
    if (m_tasksQueue.empty() && m_workingTasks.empty() && m_waitingTasks.empty())
        std::swap(m_tasksQueue, m_lastTasks);
    StartTasks();
    m_isDone = m_tasksQueue.empty() && m_workingTasks.empty() && m_waitingTasks.empty();
}

void AssetBundleDownloaderAbstract::StartTasks()
{
    // Runs backwards, so that erasing a task does not shift those still to be visited.
    for (size_t i = m_waitingTasks.size(); i-- > 0;)
    {
        m_waitingTasks[i].waitForSeconds -= Time().RealFrameTime();
        if (m_waitingTasks[i].waitForSeconds > 0)
            continue;
        m_tasksQueue.push_back(std::move(m_waitingTasks[i]));
        m_waitingTasks.erase(m_waitingTasks.begin() + i);
    }
    while (!m_tasksQueue.empty() && m_workingTasks.size() < maxConcurentDownloads)
    {
        m_workingTasks.push_back(std::move(m_tasksQueue.front()));
        m_tasksQueue.pop_front();
        m_workingTasks.back().Start();
    }
}

void AssetBundleDownloaderAbstract::FinishTasks()
{
    m_currentProgressBytes = 0;
    int64_t bytes = m_storedBytes;
    for (size_t i = m_workingTasks.size(); i-- > 0;)
    {
        DownloadFileTask& task = m_workingTasks[i];
        // Has to be read before Finish, which resets the call and its count.
        const int64_t downloaded = task.Downloaded();
        bytes += downloaded;
        if (bytes > DownloadFileTask::MostBytes)
            return GiveUp("The server's bundles are too long");
        if (!task.IsDone())
        {
            // Bytes of a bundle of unknown size are left out, as the full total lacks them too and
            // the share would come out too high.
            m_currentProgressBytes += task.Size() > 0 ? downloaded : 0;
            continue;
        }
        if (task.Finish())
        {
            m_progressBytes += task.Size();
            m_storedBytes += downloaded;
        }
        else if (task.IsRefused())   // retrying would not help
            return GiveUp(task.Uri() + " is not a valid asset bundle.");
        else if (!task.IsWritable())
            return GiveUp("Can't write " + task.File());
        else
        {
            task.waitForSeconds = 1;
            m_waitingTasks.push_back(std::move(task));
        }
        m_workingTasks.erase(m_workingTasks.begin() + i);
    }

    constexpr int64_t leastProgress = 10'000;   // bytes; a line of 100 kbit/s brings them in a second
    // With a mark of 50,000, a failed download may drop the sum to 20,000; the stall time is reset
    // only when it reaches 60,000.
    if (bytes < m_mostBytes + leastProgress)
        return;
    m_mostBytes = bytes;
    m_stalledFor = 0;
}

void AssetBundleDownloaderAbstract::GiveUp(const std::string& reason)
{
    Log::Error("[AssetBundleDownloader] " + reason);
    m_initDone = false;
    // This destroys the task that FinishTasks is looking at, so it has to return right after this
    // call. m_isDone stays false, and nobody who polls it goes on without the bundles.
    m_workingTasks.clear();   // ends the downloads
    GameData::CriticalError("Can't download game assets.");
}
}
