#pragma once

#include "engine/scene/Component.h"
#include "game/data/bundles/Bundleinfo.h"
#include "game/data/bundles/DownloadFileTask.h"

namespace engine
{
class Json;
}

namespace KV
{
/// Reads a content server's manifest and downloads files, three at a time. A failed download is retried every second,
/// without a limit. It ends with an error when the server sends something else than bundles, or too much.
class AssetBundleDownloaderAbstract : public engine::Component
{
public:
    void StepCreate() override;
    void StepFrame() override;

    bool IsDone() const { return m_isDone; }
    bool IsLoading() const { return m_initDone && !m_isDone; }
    /// Returns whether next to nothing has arrived for a while, such as no manifest. The downloads go on all the same.
    bool IsStalled() const { return (IsLoading() || !m_remoteBundles) && m_stalledFor > longestStall; }
    int64_t LoadingBytesFull() const { return m_loadingFullBytes; }   // counts only bundles of known size
    int64_t LoadingBytes() const { return m_progressBytes + m_currentProgressBytes; }

protected:
    /// Fills m_remoteBundles, which stays unset when the server can't be reached.
    engine::Routine LoadRemoteManifest();
    static std::string RemoteManifestFile();   // what LoadRemoteManifest has read
    void Download(const Bundleinfo& bundle, const std::string& file);
    /// Downloads the manifest and the sizes after all bundles, so that after a crash the stored manifest never lists an
    /// old file as new.
    void DownloadManifestsLast(const std::string& manifestFile);
    void BeginDownloads();

    /// Returns a bundle's size, or 0, from the size manifest: { "units/02": { "size": 4711 } }.
    static int64_t SizeOf(const engine::Json& sizes, const std::string& bundle);

    std::optional<std::vector<Bundleinfo>> m_remoteBundles;   // in the manifest's order; none while it is unread
    int64_t m_storedBytes = 0;   // of the server's bundles that are on this device
    bool m_isDone = false;

private:
    engine::Routine Fetch(std::string uri, std::string file, double pause);
    std::string ManifestUri(const std::string& ending) const;
    void StartTasks();
    void FinishTasks();
    void GiveUp(const std::string& reason);

    static constexpr size_t maxConcurentDownloads = 3;
    static constexpr double longestStall = 20;   // seconds

    std::string m_baseRemoteUri;   // with a slash at the end
    std::string m_cacheInvalidationRandomQueryString;
    engine::WebCall m_fetched;   // the result of the last Fetch

    bool m_initDone = false;   // the queue is built, and no critical error has stopped it
    int64_t m_loadingFullBytes = 0;
    int64_t m_progressBytes = 0;
    int64_t m_currentProgressBytes = 0;
    int64_t m_mostBytes = 0;   // of all bundles, at the last progress; what is downloaded again is none
    double m_stalledFor = 0;   // seconds since then
    std::deque<DownloadFileTask> m_tasksQueue;
    std::vector<DownloadFileTask> m_workingTasks;
    std::vector<DownloadFileTask> m_waitingTasks;
    std::deque<DownloadFileTask> m_lastTasks;
};
}
