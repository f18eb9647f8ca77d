/*
 * Keeps the vehicles that have markers on this client and passes their changes to the UI. Battle
 * code reports creation, aiming and loss of sight through the interface, while destruction comes
 * in through the bus and the dispatcher.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/ITeamManager.h"

namespace KV
{
class EventInfo;
class IBattleController;
class IMainData;
class IPlayerListController;
class IUI;
class IUnitIndicator;
enum class EventId : int;
enum class KELWindow : int;

class TeamManager : public NodeSenderBase, public virtual ITeamManager
{
public:
    void UnitCreated(engine::Ref<IUnitBehaviour> unit) override;
    void UnitAimed(engine::Ref<IUnitBehaviour> aimed, engine::Ref<IUnitBehaviour> performer, bool byMe) override;
    void UnitUndetected(engine::Ref<IUnitBehaviour> unit) override;
    /// The vehicles that carry markers on this client.
    const std::vector<engine::Ref<IUnitBehaviour>>& UnitsBattle() const { return m_unitsBattle; }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // Waits until the own team is known, then lists the vehicle unless it's gone or already there.
    engine::Routine AddWhenTeamIsKnown(engine::Ref<IUnitBehaviour> unit);
    bool IsAlly(const IUnitBehaviour& unit) const;
    void OnUnitKilled(EventId id, const EventInfo& info);
    void UnitBattleDestroyed(IUnitBehaviour& destroyed);
    // Takes its arguments by value, because the routine outlives the call that starts it.
    engine::Routine SendIndicator(
        Message message, engine::Ref<IUnitIndicator> indicator, std::vector<KELWindow> windows);

    // Without duplicates: both places that add a vehicle look for it first.
    std::vector<engine::Ref<IUnitBehaviour>> m_unitsBattle;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
};
}
