/*
 * Holds the data of one badge: its kind, the windows that show or clear it, a progress timer and
 * its state. The kind decides where the state lives, in one field for ordinary badges and in
 * per-vehicle collections for the module badge. Init must come before the state of a module badge
 * is read, set, loaded or saved, since these go through the main data.
 */
#pragma once

#include "game/core/values/Clamper.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/IMainData.h"

namespace engine
{
class FieldList;
}

namespace KV
{
enum class KELWindow : int;

/// One badge of the hangar. The state of the module badge follows the selected vehicle.
class Notification final : public engine::Object, public virtual INotification
{
public:
    NotificationType Type() const override { return m_type; }
    float FloatValue() const override { return m_floatValue; }
    int IntValue() const override { return m_intValue; }
    engine::Ref<Clamper> ClamperValue() const override { return m_clamperValue; }
    // Reads the clamper without a null check, so SetClamper needs an object even when nothing is
    // running.
    float Progress() const override { return m_clamperValue->Percent(); }
    NotificationState State() const override;

    bool IsModule() const { return m_type == NotificationType::Module; }
    bool IsShownBy(KELWindow window) const { return std::ranges::count(m_uiWindowsShow, window) > 0; }
    bool IsClearedBy(KELWindow window) const { return std::ranges::count(m_uiWindowsHide, window) > 0; }

    void Init(engine::Ref<IMainData> mainData) { m_mainData = std::move(mainData); }
    void SetState(NotificationState state);
    // Returns what SetState stored for the vehicle, which can differ from State(), as that one is
    // derived afresh.
    NotificationState GetStateByUnit(int unitID) const { return m_unitsDict.Get(unitID, NotificationState::Inactive); }
    /// A warning marks a vehicle whose finished upgrade the player has not looked at. Changes are saved.
    void SetWarning(int unitID, bool on);
    bool WarningByUnit(int unitID) const { return m_unitsWarning.contains(unitID); }
    void SetFloat(float value) { m_floatValue = value; }
    void SetClamper(engine::Ref<Clamper> clamper) { m_clamperValue = std::move(clamper); }
    void Save() const;
    void Load();

    void Fields(engine::FieldList& fields);

private:
    std::string PrefKey() const;
    std::string PrefKey(int unitID) const;

    NotificationType m_type = NotificationType::Module;
    std::vector<KELWindow> m_uiWindowsShow;
    std::vector<KELWindow> m_uiWindowsHide;
    float m_floatValue = 0;
    int m_intValue = 0;
    engine::Ref<Clamper> m_clamperValue = engine::New<Clamper>();
    // Used by ordinary badges only; the module badge never reads it.
    NotificationState m_state = NotificationState::Inactive;
    engine::OrderedMap<int, NotificationState> m_unitsDict;   // by vehicle id
    // Ids of vehicles with a warning, the part of the module badge that is saved.
    std::set<int> m_unitsWarning;
    engine::Ref<IMainData> m_mainData;
};
}
