/*
 * Brings a player's record in line with changed tables. Both steps compare first and write just
 * what differs, so a request after no change leaves the record alone.
 */
#include "server/players/Refit.h"

#include "server/players/GameDay.h"

using namespace engine;

namespace server
{

namespace
{

void FillChangedLoads(const Books& books, Player& player)
{
    constexpr const char* knownLoads = "FullLoads";   // lead shells by vehicle; records from before don't have it
    const Catalogue& goods = books.Content.Goods;
    Json loads = Json::Object();
    for (const auto& [id, model] : goods.Vehicles())
        loads.Set(std::to_string(id), model.MaxSilverShells);
    if (loads == player[knownLoads])
        return;

    // If a vehicle's load rose from 40 to 50, its shells are raised to 50. A record without known
    // loads differs for each vehicle, so they are all filled. The old loads are needed here and
    // are replaced afterwards.
    for (int id : player.OwnVehicles())
        if (const std::string key = std::to_string(id); loads.Find(key) && loads[key] != player[knownLoads][key])
            Vehicle(player.Edit("Tavro").At(key)).AddShells(goods, Item::SilverShells);
    player.Take(knownLoads) = std::move(loads);
}

void TakeNewTaskPrices(const Books& books, Player& player)
{
    for (const auto& [slot, task] : player["DailyTasks"]["tasks"].Members())
        if (Json priced = GameDay::Priced(books, task); priced != task)
            player.Edit("DailyTasks").At("tasks").At(slot) = std::move(priced);
}

}

void Refit(const Books& books, Player& player)
{
    FillChangedLoads(books, player);
    TakeNewTaskPrices(books, player);
}

}
