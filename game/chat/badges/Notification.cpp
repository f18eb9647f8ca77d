/*
 * Works out, changes and stores the state of one badge. An ordinary badge keeps a single state of
 * its own, while the module badge derives its state from the selected vehicle and its set of
 * warnings. Only the warnings of the module badge are written to the preferences, one key for each
 * vehicle.
 */
#include "game/chat/badges/Notification.h"

#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
void Notification::Fields(FieldList& fields)
{
    fields("type", m_type)("uiWindowsShow", m_uiWindowsShow)("uiWindowsHide", m_uiWindowsHide);
}

NotificationState Notification::State() const
{
    // For the module badge the order of the checks is the priority: a warning hides a running
    // upgrade, and a fully upgraded vehicle shows nothing.
    if (!IsModule())
        return m_state;
    Ref<IUnitHangar> unit = m_mainData->SelectedHangarUnit();
    if (!unit)
        return NotificationState::Inactive;
    if (WarningByUnit(unit->ID()))
        return NotificationState::Warning;
    if (unit->WaitingModuleType() != ModuleType::None)
        return NotificationState::InProgress;
    return unit->FullModulesUpgrade() ? NotificationState::Inactive : NotificationState::Default;
}

void Notification::SetState(NotificationState state)
{
    if (!IsModule())
        m_state = state;
    else if (Ref<IUnitHangar> unit = m_mainData->SelectedHangarUnit())
        m_unitsDict.Set(unit->ID(), state);
}

void Notification::SetWarning(int unitID, bool on)
{
    // True only if the set really changed, so setting the same warning twice saves once.
    if (on ? m_unitsWarning.insert(unitID).second : m_unitsWarning.erase(unitID) > 0)
        Save();
}

std::string Notification::PrefKey() const { return "Notification_" + NameOf(m_type); }
std::string Notification::PrefKey(int unitID) const { return PrefKey() + "_" + std::to_string(unitID); }

void Notification::Save() const
{
    if (IsModule())
        for (const Ref<IUnitHangar>& unit : m_mainData->MyUnits())
            Prefs::Set(PrefKey(unit->ID()), int(WarningByUnit(unit->ID())));
    else
        Prefs::Set(PrefKey(), int(State()));
    Prefs::Save();
}

/// Doesn't go through SetWarning, which would save over the warnings that are not read yet.
void Notification::Load()
{
    if (!IsModule())
        return SetState(NotificationState(Prefs::Int(PrefKey())));
    // Load may run more than once, so it starts from an empty set.
    m_unitsWarning.clear();
    for (const Ref<IUnitHangar>& unit : m_mainData->MyUnits())
        if (Prefs::Int(PrefKey(unit->ID())) == 1)
            m_unitsWarning.insert(unit->ID());
}
}
