#pragma once

#include "game/economy/store/SubStore.h"

namespace KV
{
/// Handles purchases, rewards and logins that got no answer or were refused. The server may have carried out the former
/// all the same, and refuses what no longer fits the garage, since another device has changed it. So the whole profile
/// is fetched as soon as the server answers, and the windows are told. The request itself is never sent a second time.
class StoreRecovery final : public SubStore
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void FetchProfile();
    void AnnounceVehicles();

    bool m_isFetching = false;
    std::string m_explanation;   // a text key: why the server has refused
    std::set<int> m_vehicleIDs;   // named by the failed requests
};
}
