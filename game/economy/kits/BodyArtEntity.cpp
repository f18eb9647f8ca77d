/*
 * Builds the parameter lines of a body art item for the selected hangar vehicle, so a vehicle must
 * be selected. UIParameters goes by the vehicle's settings, in their order, and keeps those that
 * are on display. Damage and absorption come from GetDamage and Absorption, which may give no line
 * at all; another setting gets one line, with zeros if the item's own value is zero.
 */
#include "game/economy/kits/BodyArtEntity.h"

#include "game/data/catalogue/UIParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"

using namespace engine;

namespace KV
{
std::vector<Ref<IUIParameter>> BodyArtEntity::UIParameters() const
{
    const IUnitHangar& vehicle = *m_mainData->SelectedHangarUnit();
    const std::vector<Setting>& displayed = m_mainData->DisplayingParameters();
    std::vector<Ref<IUIParameter>> lines;
    for (Setting name : vehicle.Settings().Names())
    {
        if (std::ranges::find(displayed, name) == displayed.end())
            continue;
        if (name == Setting::Damage)
            std::ranges::copy(GetDamage(vehicle), std::back_inserter(lines));
        else if (name == Setting::DefaultDamageAbsorption)
            std::ranges::copy(Absorption(), std::back_inserter(lines));
        else if (Settings()[name]->IsZero())
            lines.push_back(New<UIParameter>(
                Clamper(0, vehicle.Settings()[name]->Max(), vehicle.GetMaxParameter(name)), 0, 0, 0, name));
        else
            lines.push_back(ParameterLine(name, vehicle));
    }
    return lines;
}

std::vector<Ref<IUIParameter>> BodyArtEntity::GetDamage(const IUnitHangar& vehicle) const
{
    // The qualified name reaches the base version; a plain call would enter this override again
    // without end.
    return Settings().Contains(Setting::Damage) ? ConsumableEntity::GetDamage(vehicle)
                                                : std::vector<Ref<IUIParameter>>();
}
}
