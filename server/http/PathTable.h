#pragma once

#include <map>
#include <string>

namespace server
{

/// Maps paths to handlers. A path that ends in "/" matches everything directly below it.
template<class Handler> class PathTable
{
public:
    void Add(std::string path, Handler handler) { m_handlers[std::move(path)] = handler; }

    /// Returns null for an unknown path. What follows a path that ends in "/" goes into `rest`.
    Handler Find(const std::string& path, std::string& rest) const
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

private:
    std::map<std::string, Handler> m_handlers;
};

}
