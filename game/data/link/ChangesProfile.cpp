/*
 * Tells by a lookup in a fixed set whether a request with the given key counts as changing the
 * player's profile.
 */
#include "game/interfaces/data/link/ChangesProfile.h"

#include "game/interfaces/data/DataKey.h"

namespace KV
{
bool ChangesProfile(DataKey key)
{
    // Built at the first call and only read afterwards. A key that isn't listed gives false, so a
    // new request that alters the profile has to be added here.
    static const std::set keys{DataKey::ResearchUnit, DataKey::UnlockVehicle, DataKey::BuyUnit, DataKey::SellUnit,
        DataKey::BuyConsumable, DataKey::BuyCamouflage, DataKey::BuyDecal, DataKey::InstallConsumable,
        DataKey::InstallCamouflage, DataKey::InstallDecal, DataKey::UpgradeModule, DataKey::BoostModule,
        DataKey::BuyHangarSlot, DataKey::TaskUpdate, DataKey::BuyVip, DataKey::BuyingConsumGet,
        DataKey::BuyingConsumApply, DataKey::BuffGet, DataKey::CurrencyMine, DataKey::AdsGetReward, DataKey::GetDaily,
        DataKey::GetLevelUpAward, DataKey::ChangeNickName, DataKey::BuySmileKit, DataKey::ClanActionContribute,
        DataKey::ClanActionProlongMaintenace, DataKey::ClanActionIncrease, DataKey::ClanActionBuffLevelUp,
        DataKey::ClanActionConsumableLevelUp, DataKey::Login};
    return keys.contains(key);
}
}
