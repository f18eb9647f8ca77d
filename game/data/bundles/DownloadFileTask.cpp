/*
 * Downloads into a ".part" file beside the target and renames it only when it has arrived and, for
 * a bundle, can be opened.
 */
#include "game/data/bundles/DownloadFileTask.h"

#include "engine/bundles/Bundle.h"

#include <fstream>

using namespace engine;

namespace KV
{
void DownloadFileTask::Start()
{
    ++m_tries;
    m_call = engine::Send({.Url = m_uri, .SaveTo = Part(), .LongestTime = 0, .LongestBody = MostBytes});
}

bool DownloadFileTask::HasArrived(const WebCall& call)
{
    constexpr int serverError = 500;
    return call.TransportError().empty() && call.Status() < serverError;
}

bool DownloadFileTask::Finish()
{
    const bool hasArrived = HasArrived(m_call);
    m_call = {};
    const bool isGood = hasArrived && (!m_isBundle || Bundle::Open(Part()));
    // Failed connections and server errors are not counted, so an outage does not make IsRefused
    // true.
    m_wrongAnswers += hasArrived && !isGood;
    std::error_code error;
    if (isGood)
        std::filesystem::rename(Part(), m_file, error);
    else
        std::filesystem::remove(Part(), error);
    return isGood && !error;
}

bool DownloadFileTask::IsWritable() const
{
    // Opened for appending, so that the test does not empty a part file.
    return !std::filesystem::is_directory(m_file) && std::ofstream(Part(), std::ios::app).good();
}
}
