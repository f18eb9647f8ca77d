/*
 * Keeps the selection and the lists that the screens of a scene share. StepStart makes this object
 * the registered holder and passes it to the UI, and StepDestroy takes it back. The setters
 * replace a value as a whole and log the change, while the current unit is fetched from the main
 * data if none has been set.
 */
#include "game/ui/framework/pages/NIMBOHangarData.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NIMBOHangarData)

using Source = KELDebug::Source;

namespace
{
// Lets the setters log a cleared selection without reading the name of a null consumable.
std::string NameOf(const Ref<IUIConsumable>& consumable) { return consumable ? consumable->Name() : "NULL"; }
}

void NIMBOHangarData::StepStart()
{
    // Overwrites the previous scene's holder, which is how that one learns in its StepDestroy that
    // it has been replaced.
    m_registered = *this;
    m_ui->SetData(*this);
}

/// Withdraws only if it is still the registered holder: the next scene's holder may have replaced it.
void NIMBOHangarData::StepDestroy()
{
    if (*m_registered == Ref<NIMBOHangarData>(*this))
        m_ui->SetData(nullptr);
}

Ref<IUIUnit> NIMBOHangarData::CurrentUnit()
{
    // The unit found here is kept, so a later selection in the hangar arrives only through
    // SetCurrentUnit. Setting null makes the next call ask the main data again.
    if (!m_currentUnit)
        m_currentUnit = m_mainData->SelectedHangarUnit().As<IUIUnit>();
    return m_currentUnit;
}

void NIMBOHangarData::SetCurrentUnit(const Ref<IUIUnit>& unit)
{
    if (unit == m_currentUnit)
        return;
    m_currentUnit = unit;
    // Null is stored as well, but has no ID or name to log.
    if (unit)
        KELDebug::Log(Source::Model, "CurrentUnit set to {0} {1}", unit->ID(), unit->Name());
}

void NIMBOHangarData::SetCurrentTemplateConsumable(const Ref<IUIConsumable>& consumable)
{
    m_currentTemplateConsumable = consumable;
    KELDebug::Log(Source::Model, "CurrentTemplateConsumable set to {0}", NameOf(consumable));
}

void NIMBOHangarData::SetCTCParameters(std::vector<Ref<IUIParameter>> parameters)
{
    m_ctcParameters = std::move(parameters);
    // Counts the member, because the parameter has been moved from.
    KELDebug::Log(Source::Model, "CTCParameters count {0}", int(m_ctcParameters.size()));
}

void NIMBOHangarData::SetCurrentUnitConsumable(const Ref<IUIConsumable>& consumable)
{
    m_currentUnitConsumable = consumable;
    KELDebug::Log(Source::Model, "CurrentUnitConsumable set to {0}", NameOf(consumable));
}

void NIMBOHangarData::SetUnitConsumables(std::vector<Ref<IUIConsumable>> consumables)
{
    m_unitConsumables = std::move(consumables);
    KELDebug::Log(Source::Model, "Received {0} UnitConsumables", int(m_unitConsumables.size()));
}

void NIMBOHangarData::SetPlayers(std::vector<Ref<IUIPlayer>> players)
{
    m_players = std::move(players);
    KELDebug::Log(Source::Model, "Received {0} Players", int(m_players.size()));
}
}
