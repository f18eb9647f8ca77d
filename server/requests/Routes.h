#pragma once

#include <map>
#include <string>

#include "game/interfaces/data/DataKey.h"

namespace server
{

class Exchange;

/// Which function answers which path. One that ends in "/" stands for all paths below it.
class Routes
{
public:
    using Handler = void (*)(Exchange&);

    void Add(std::string path, Handler handler) { m_handlers[std::move(path)] = handler; }
    void Add(KV::DataKey key, Handler handler) { Add(PathOf(key), handler); }
    /// None when nobody answers it. `rest` becomes what follows a path that ends in "/".
    Handler Find(const std::string& path, std::string& rest) const;

    static std::string PathOf(KV::DataKey key);

private:
    std::map<std::string, Handler> m_handlers;
};

// One function for each source of this folder.
void AddStartRequests(Routes& routes);
void AddSaveRequests(Routes& routes);
void AddBattleRequests(Routes& routes);
void AddProfileRequests(Routes& routes);
void AddRatingRequests(Routes& routes);
void AddVehicleRequests(Routes& routes);
void AddItemRequests(Routes& routes);
void AddBankRequests(Routes& routes);
void AddProductionRequests(Routes& routes);
void AddAccountRequests(Routes& routes);
void AddSocialRequests(Routes& routes);

}
