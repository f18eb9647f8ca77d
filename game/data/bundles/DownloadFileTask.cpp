#include "game/data/bundles/DownloadFileTask.h"

#include "engine/resources/Bundle.h"

using namespace engine;

namespace KV
{
bool DownloadFileTask::Finish()
{
    bool isGood = m_call.TransportError().empty() && (!m_isBundle || Bundle::Open(Part()));
    m_call = {};
    if (isGood)
        std::filesystem::rename(Part(), m_file);
    return isGood;
}
}
