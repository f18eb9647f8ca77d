#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

Routes::Handler Routes::Find(const std::string& path) const
{
    auto found = m_handlers.find(path);
    return found == m_handlers.end() ? nullptr : found->second;
}

std::string Routes::PathOf(KV::DataKey key)
{
    // The name of this one begins with a Cyrillic letter, which a path can't hold.
    return "/data/" + (key == KV::DataKey::CurrencyMine ? "CurrencyMine" : NameOf(key));
}

}
