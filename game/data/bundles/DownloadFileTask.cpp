#include "game/data/bundles/DownloadFileTask.h"

#include "engine/bundles/Bundle.h"

#include <fstream>

using namespace engine;

namespace KV
{
void DownloadFileTask::Start()
{
    ++m_tries;
    m_call = engine::Send({.Url = m_uri, .SaveTo = Part(), .LongestBody = MostBytes});
}

bool DownloadFileTask::Finish()
{
    constexpr int serverError = 500;   // a proxy answers so while the server restarts
    const bool hasArrived = m_call.TransportError().empty() && m_call.Status() < serverError;
    m_call = {};
    const bool isGood = hasArrived && (!m_isBundle || Bundle::Open(Part()));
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
    return !std::filesystem::is_directory(m_file) && std::ofstream(Part(), std::ios::app).good();
}
}
