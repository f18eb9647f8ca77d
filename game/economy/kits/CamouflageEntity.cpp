/*
 * Passes a camouflage on to the data container once the consumable part has loaded, and turns its
 * damage absorption into a UI parameter.
 */
#include "game/economy/kits/CamouflageEntity.h"

#include "game/data/catalogue/UIParameter.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IUnitHangar.h"

using namespace engine;

namespace KV
{
void CamouflageEntity::Load(int unitID)
{
    ConsumableEntity::Load(unitID);
    m_dataContainer->ApplyCamouflage(unitID, *this);
}

void CamouflageEntity::Apply(IUnitHangar& vehicle) { AddTo(vehicle, *vehicle.BaseSettings()); }

std::vector<Ref<IUIParameter>> CamouflageEntity::Absorption() const
{
    // The setting is a share: a maximum of 0.25 gives percent 25, so the parameter gets Clamper(0,
    // 25, 25) and -25.
    float share = Settings()[Setting::DefaultDamageAbsorption]->Max();
    float percent = share * 100;
    return {New<UIParameter>(Clamper(0, percent, percent), -percent, share, percent, Setting::DefaultDamageAbsorption)};
}
}
