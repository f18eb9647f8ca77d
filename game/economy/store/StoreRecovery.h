#pragma once

#include "game/economy/store/SubStore.h"

namespace KV
{
/// Handles purchases, rewards and logins that got no answer. The server may have carried them out all the same, so the
/// whole profile is fetched as soon as it answers again, and the windows are told. The request itself is never sent a
/// second time.
class StoreRecovery final : public SubStore
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void FetchProfile();
    void AnnounceVehicles();

    bool m_isFetching = false;
    std::set<int> m_vehicleIDs;   // named by the unanswered requests
};
}
