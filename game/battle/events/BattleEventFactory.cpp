/*
 * Makes battle events from loose parameters. The BattleEventType among them selects a maker from a
 * table; the new event then reads its own values from the same parameters in Init.
 */
#include "game/battle/events/BattleEventFactory.h"

#include "game/battle/events/BattleEvents.h"
#include "game/core/bus/Contract.h"
#include "game/interfaces/battle/events/HitBattleEvent.h"
#include "game/interfaces/battle/events/ShotBattleEvent.h"
#include "game/interfaces/battle/events/UseConsumableBattleEvent.h"

using namespace engine;

namespace KV
{
namespace
{
// Gives the event classes makers of one signature, so that plain function pointers can stand in
// the table.
template<class Event> Ref<IBattleEvent> MakeEvent() { return New<Event>(); }
}

Ref<IBattleEvent> BattleEventFactory::Create(const ValueList& parameters)
{
    // Built once, on the first call. A new event type needs an entry here.
    static const std::map<BattleEventType, Ref<IBattleEvent> (*)()> makers = {
        {BattleEventType::Shot, MakeEvent<ShotBattleEvent>},
        {BattleEventType::Hit, MakeEvent<HitBattleEvent>},
        {BattleEventType::Capture, MakeEvent<CaptureBattleEvent>},
        {BattleEventType::Defence, MakeEvent<DefendBattleEvent>},
        {BattleEventType::Distance, MakeEvent<DistanceBattleEvent>},
        {BattleEventType::SetUnit, MakeEvent<SetUnitBattleEvent>},
        {BattleEventType::Kill, MakeEvent<KillBattleEvent>},
        {BattleEventType::Death, MakeEvent<DeathBattleEvent>},
        {BattleEventType::UseConsumable, MakeEvent<UseConsumableBattleEvent>},
        {BattleEventType::Detection, MakeEvent<DetectionBattleEvent>},
        {BattleEventType::TeamChange, MakeEvent<TeamChangeBattleEvent>},
        {BattleEventType::MasterChange, MakeEvent<MasterChange>},
    };
    const auto type = PickByValue<BattleEventType>(parameters);
    // Lives until the method returns, so it also spans Init, where the event picks its parameters.
    const Contract::Delivery check(type, parameters);
    auto maker = makers.find(type);
    // The empty Ref tells the caller that the type has no maker; BattleEventQueue logs that as an
    // error.
    if (maker == makers.end())
        return {};
    Ref<IBattleEvent> event = maker->second();
    event->Init(parameters);
    return event;
}
}
