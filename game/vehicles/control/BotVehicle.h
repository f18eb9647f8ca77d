#pragma once

#include "engine/rooms/SharedView.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/IBotAI.h"
#include "game/interfaces/bots/IBotAiFactory.h"
#include "game/interfaces/bots/IBotDummyAiFactory.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/vehicles/control/VehicleController.h"

namespace KV
{
/// Makes a vehicle controller take its input from a bot AI: a full one on the master client, a passive one elsewhere.
template<class Vehicle> class BotVehicle : public Vehicle
{
public:
    engine::Ref<IBotAI> BotAI() const override { return m_ai; }
    float XAxisControl() const override { return m_ai ? m_ai->XAxisControl() : 0; }
    float YAxisControl() const override { return m_ai ? m_ai->YAxisControl() : 0; }
    bool FireButtonPressed() const override { return m_ai && m_ai->FireButtonPressed(); }

protected:
    void SetUp() override
    {
        Vehicle::SetUp();
        if (!m_ai)
            StartAI(m_dummyBotFactory->Create(*this));
    }

    void ReanimateBot() override
    {
        StartAI(m_botFactory->Create(*this));
        Vehicle::ReanimateBot();
    }

    /// The AI of a client that hands on the master role would go on firing shells that do no damage.
    void OnMasterSwitched(EventId id, const EventInfo& info) override
    {
        Vehicle::OnMasterSwitched(id, info);
        if (!this->IsSimulated() && !this->IsDestroyed())
            StartAI(m_dummyBotFactory->Create(*this));
    }

    void Unsubscribes() override
    {
        Vehicle::Unsubscribes();
        if (m_ai)
            m_ai->Unsubscribes();
    }

    void OnTargetAimed(EventId, const EventInfo& info) override
    {
        const auto& aim = info.As<EventInfo_U>();
        if (m_ai)
            m_ai->OnBotAimed(
                aim.Item(0).As<int>(), aim.Item(1).As<int>(), aim.Item(2).As<bool>(), aim.Item(3).As<bool>());
    }

    void OnUnitTakesDamage(EventId, const EventInfo& info) override
    {
        if (m_ai)
            m_ai->OnBotTakesDamage(info);
    }

private:
    void StartAI(engine::Ref<IBotAI> ai)
    {
        if (m_ai)
            m_ai->Unsubscribes();
        m_ai = ai;
        const engine::Value& behaviour = this->SharedView()->Values().at(1);
        m_ai->Init(behaviour.As<BotBehaviours>());
    }

    engine::Ref<IBotAI> m_ai;
    engine::Injected<IBotAiFactory> m_botFactory;
    engine::Injected<IBotDummyAiFactory> m_dummyBotFactory{engine::Optional};   // the sandbox has none
};
}
