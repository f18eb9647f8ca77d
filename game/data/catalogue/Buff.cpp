/*
 * Reads a buff from its JSON entry and later links it to the buffs it ends. The links are made in
 * a separate step, PopulateDestroyBuffs, because they need a map in which those other buffs
 * already exist.
 */
#include "engine/base/Format.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/VisualVehicleEffectType.h"

using namespace engine;

namespace KV::UnitsDB
{
namespace
{
constexpr Setting localTypes[] = {
    Setting::HP, Setting::BurningDamage, Setting::OneShotProbability, Setting::Detectability, Setting::DamageBarrel};
}

Buff::Buff(const Json& entry) : ImprovableAbstract(entry)
{
    Extract(entry, "id", m_id, false);
    Extract(entry, "name", m_name, false);
    Extract(entry, "description", m_description, false);
    Extract(entry, "icon", m_icon, false);
    Extract(entry, "iconHangar", m_iconHangar, false);
    Extract(entry, "buffType", m_type, false);
    Extract(entry, "impactType", m_impactType, false);
    Extract(entry, "visualEffect", m_visualEffect, false);
    Extract(entry, "percentChange", m_isAppliedByPercents, false);
    Extract(entry, "notification", m_showNotification, false);
    Extract(entry, "addParameter", m_addParameters, false);
    Extract(entry, "isNegative", m_isNegative, false);
    Extract(entry, "isIndividualProductionOnly", m_isIndividualProductionsOnly, false);
    Extract(entry, "forShells", m_isForShells, false);
    Extract(entry, "calcFromBaseSettings", m_calcFromBaseSettings, false);
    // Derived from the type and not read from the entry, so it has to come after the type's
    // Extract.
    m_isLocal = std::ranges::find(localTypes, m_type) != std::end(localTypes);
}

void Buff::PopulateDestroyBuffs(const std::vector<int>& destroyBuffs, const OrderedMap<int, Ref<IBuff>>& buffs)
{
    // An unknown id throws, but the buffs found before it stay added: with the ids 3 and 9, where
    // 9 is unknown, 3 is already linked. A repeated id is linked twice.
    for (int id : destroyBuffs)
    {
        const Ref<IBuff>* buff = buffs.Find(id);
        if (!buff)
            throw std::invalid_argument(Format("buff {0} ends the unknown buff {1}", m_id, id));
        m_destroyBuffs.push_back(*buff);
    }
}
}
