#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

Routes::Routes()
{
    for (auto add : {AddStartRequests, AddSaveRequests, AddBattleRequests, AddProfileRequests, AddRatingRequests,
             AddVehicleRequests, AddItemRequests, AddBankRequests, AddProductionRequests, AddAccountRequests,
             AddSocialRequests, AddClanRequests, AddChatRequests, AddAdRequests})
        add(*this);
}

std::string Routes::PathOf(KV::DataKey key)
{
    // CurrencyMine's name begins with a Cyrillic letter, which a path can't hold.
    return "/data/" + (key == KV::DataKey::CurrencyMine ? "CurrencyMine" : NameOf(key));
}

}
