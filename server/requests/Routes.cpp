#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

Routes::Handler Routes::Find(const std::string& path, std::string& rest) const
{
    auto found = m_handlers.find(path);
    if (found == m_handlers.end())
    {
        size_t folder = path.rfind('/') + 1;
        found = m_handlers.find(path.substr(0, folder));
        rest = path.substr(folder);
    }
    return found == m_handlers.end() ? nullptr : found->second;
}

std::string Routes::PathOf(KV::DataKey key)
{
    // The name of this one begins with a Cyrillic letter, which a path can't hold.
    return "/data/" + (key == KV::DataKey::CurrencyMine ? "CurrencyMine" : NameOf(key));
}

}
