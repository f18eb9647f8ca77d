/*
 * Declares the table that leads a request's path to its handler, a plain function that takes the
 * Exchange. The constructor fills it through the functions declared at the end, so a new one must
 * also join the constructor's list.
 */
#pragma once

#include "game/interfaces/data/DataKey.h"
#include "server/http/PathTable.h"

namespace server
{

class Exchange;

/// Maps the game's requests to their handlers.
class Routes : public PathTable<void (*)(Exchange&)>
{
public:
    using Handler = void (*)(Exchange&);

    Routes();

    using PathTable::Add;
    // The using line above keeps the base's Add visible, which this overload would otherwise hide.
    void Add(KV::DataKey key, Handler handler) { Add(PathOf(key), handler); }
    static std::string PathOf(KV::DataKey key);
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
void AddClanRequests(Routes& routes);
void AddChatRequests(Routes& routes);
void AddAdRequests(Routes& routes);

}
