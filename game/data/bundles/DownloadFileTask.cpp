#include "game/data/bundles/DownloadFileTask.h"

#include "engine/bundles/Bundle.h"

#include <fstream>

using namespace engine;

namespace KV
{
void DownloadFileTask::Start()
{
    ++m_tries;
    m_call = engine::Send({.Url = m_uri, .SaveTo = Part()});
}

bool DownloadFileTask::Finish()
{
    bool isGood = m_call.TransportError().empty() && (!m_isBundle || Bundle::Open(Part()));
    m_call = {};
    std::error_code error;
    if (isGood)
        std::filesystem::rename(Part(), m_file, error);
    return isGood && !error;
}

bool DownloadFileTask::IsWritable() const
{
    return !std::filesystem::is_directory(m_file) && std::ofstream(Part(), std::ios::app).good();
}
}
