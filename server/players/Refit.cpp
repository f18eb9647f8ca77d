#include "server/players/Refit.h"

using namespace engine;

namespace server
{

void Refit(const Books& books, Player& player)
{
    constexpr const char* knownLoads = "FullLoads";   // lead shells by vehicle; records from before don't have it
    const Catalogue& goods = books.Content.Goods;
    Json loads = Json::Object();
    for (const auto& [id, model] : goods.Vehicles())
        loads.Set(std::to_string(id), model.MaxSilverShells);
    if (loads == player[knownLoads])
        return;

    for (int id : player.OwnVehicles())
        if (const std::string key = std::to_string(id); loads.Find(key) && loads[key] != player[knownLoads][key])
            Vehicle(player.Edit("Tavro").At(key)).AddShells(goods, Item::SilverShells);
    player.Take(knownLoads) = std::move(loads);
}

}
