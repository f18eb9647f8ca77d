/*
 * Declares the holder of what the screens work on: the chosen vehicle, consumables and their
 * parameters, the players and the indicators. The values are independent of each other, so setting
 * one does not refresh another. Lists are taken by value and moved in, then handed out by
 * reference to avoid copies.
 */
#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IIndicator;
class IMainData;
class IUI;
class IUIConsumable;
class IUIParameter;
class IUIPlayer;
class IUIUnit;
enum class KELWindow : int;

/// The current scene's data for the screens. It registers with NIMBOStatic, through which it is read and written.
class NIMBOHangarData final : public engine::Component
{
public:
    using Indicators = engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>;

    // Not const, because the first call may fill m_currentUnit.
    engine::Ref<IUIUnit> CurrentUnit();   // defaults to the hangar's selected vehicle
    void SetCurrentUnit(const engine::Ref<IUIUnit>& unit);
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const { return m_currentTemplateConsumable; }
    // Leaves CTCParameters as they are, so a caller that changes the consumable has to set its
    // parameters too.
    void SetCurrentTemplateConsumable(const engine::Ref<IUIConsumable>& consumable);
    /// The parameters of the current template consumable.
    const std::vector<engine::Ref<IUIParameter>>& CTCParameters() const { return m_ctcParameters; }
    void SetCTCParameters(std::vector<engine::Ref<IUIParameter>> parameters);
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const { return m_currentUnitConsumable; }
    void SetCurrentUnitConsumable(const engine::Ref<IUIConsumable>& consumable);
    // The reference stays bound to the member: after SetUnitConsumables it shows the new list, and
    // iterators taken earlier are no longer valid.
    const std::vector<engine::Ref<IUIConsumable>>& UnitConsumables() const { return m_unitConsumables; }
    void SetUnitConsumables(std::vector<engine::Ref<IUIConsumable>> consumables);
    const std::vector<engine::Ref<IUIPlayer>>& Players() const { return m_players; }   // the battle's players
    void SetPlayers(std::vector<engine::Ref<IUIPlayer>> players);
    // Gives write access, so callers can change the map in place without going through the setter.
    Indicators& UnitIndicators() { return m_unitIndicators; }   // the indicators by window
    void SetUnitIndicators(Indicators indicators) { m_unitIndicators = std::move(indicators); }

    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;

    // Null means that none has been chosen or looked up yet.
    engine::Ref<IUIUnit> m_currentUnit;
    engine::Ref<IUIConsumable> m_currentTemplateConsumable;
    std::vector<engine::Ref<IUIParameter>> m_ctcParameters;
    engine::Ref<IUIConsumable> m_currentUnitConsumable;
    std::vector<engine::Ref<IUIConsumable>> m_unitConsumables;
    std::vector<engine::Ref<IUIPlayer>> m_players;
    Indicators m_unitIndicators;

    // One for all instances: each StepStart overwrites it, and StepDestroy compares it with the
    // object that is leaving.
    static inline engine::Global<engine::Ref<NIMBOHangarData>> m_registered;
};
}
