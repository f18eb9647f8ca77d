#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "game/interfaces/multiplayer/PlayerController.h"

namespace KV
{
namespace Bot::Photon
{
class ItemsOfBotsInRoom;
}
class EventInfo;
class IBotChooserConsumables;
class IBotChooserUnit;
class IConsumable;
class IUnitBattle;
enum class BotBehaviours : int;
enum class ConsumableSlotType : int;
enum class EventId : int;

/// How a bot that goes into battle gets its consumables.
ENGINE_ENUM(ConsumablesForBattle, TakeNew = 0, TakeNewButShells = 1, TakeSelected = 2, NotTake = 3, OnlyShells = 4)

/// A bot as a player of the room. On the master it also chooses vehicles and consumables, and counts its lives.
class BotController : public PlayerController
{
public:
    using ConsumablesForBattle = KV::ConsumablesForBattle;
    using ConsumableList = std::vector<engine::Ref<IConsumable>>;

    BotBehaviours BotBehaviour() const { return m_botBehaviour; }
    void SetBotBehaviour(BotBehaviours behaviour) { m_botBehaviour = behaviour; }
    const ConsumableList& Consumables() const { return m_consumables; }
    const std::vector<int>& UsedUnits() const { return m_usedUnits; }   // one for each life
    int SelectedUnit() const { return m_selectedUnit; }
    int NumberOfAllowedRespawnsBot() const { return m_numberOfAllowedRespawnsBot; }
    bool CanToJoinTheBattle() const { return int(m_usedUnits.size()) < m_numberOfAllowedRespawnsBot + 1; }

    bool IsInBattle() const { return m_isInBattle; }
    bool ToBattle(ConsumablesForBattle kind, bool selectNewUnit, bool withDelay);
    void SelectUnitAndConsumables(ConsumablesForBattle kind);
    int SelectUnit();   // its id, -1 for none
    void SelectConsumables(ConsumablesForBattle kind);
    /// The slot type None stands for any.
    std::vector<int> GetSelectedConsumables(ConsumableSlotType slot) const;
    int GetSelectedConsumable(ConsumableSlotType slot) const;   // the first one, -1 for none
    void DropConsumables(ConsumableSlotType slot);

    void OnSpawned(int sender, double time, engine::SharedView& view) override;
    void StepDestroy() override;

protected:
    virtual void OnUnitKilled(EventId id, const EventInfo& info);

private:
    void TakeConsumables(const engine::OrderedMap<ConsumableSlotType, int>& typeCount);
    void RestoreFromRoom();
    engine::Routine ResumeRespawn();
    void OnBattleStart(EventId id, const EventInfo& info);
    void OnIamMaster(EventId id, const EventInfo& info);

    BotBehaviours m_botBehaviour = {};
    std::vector<int> m_usedUnits;
    int m_deaths = 0;   // counted on every client
    int m_selectedUnit = 0;
    int m_numberOfAllowedRespawnsBot = 0;
    engine::Ref<IUnitBattle> m_unit;
    ConsumableList m_consumables;
    bool m_battleStarted = false;
    bool m_isInBattle = false;   // it has a vehicle, or one is on its way

    engine::Injected<IBotChooserUnit> m_chooserUnit;
    engine::Injected<IBotChooserConsumables> m_chooserConsumables;
    engine::Injected<Bot::Photon::ItemsOfBotsInRoom> m_itemsBotsInRoom;
};
}
