#pragma once

#include "engine/scene/inject/Services.h"
#include "game/bots/conditions/BotsCondition.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBotSettings;
}

namespace KV::Bot::Consumables
{
/// On the master client, refreshes the battle snapshot and checks all conditions at a fixed interval.
class BotConditionsUpdater final : public engine::Object, public virtual engine::ITick
{
public:
    explicit BotConditionsUpdater(std::vector<engine::Ref<Conditions::BotsCondition>> conditions)
        : m_conditions(std::move(conditions))
    {
    }

    void Tick() override;

private:
    std::vector<engine::Ref<Conditions::BotsCondition>> m_conditions;
    float m_deltaFromLastUpdate = 0;

    engine::Injected<TacticalExpressions::DataExpressions> m_data;
    engine::Injected<IBotSettings> m_settings;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
