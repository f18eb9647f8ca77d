#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/consumables/WeightsOfChoiceConsumables.h"

namespace KV
{
class IConsumable;
class IConsumableEntity;
}

namespace KV::Bot::Consumables
{
/// Chooses the shells of bots among all shells of the game.
class BotChooserShell final : public engine::Object
{
public:
    /// At least one shell, unless the game has none. Without shell weights it is the server's default shell alone.
    std::vector<engine::Ref<IConsumable>> Choose(int count);
    engine::Ref<IConsumableEntity> GetAnyShell() const;
    static void PrintTest(const std::vector<engine::Ref<IConsumable>>& shells);

private:
    std::vector<engine::Ref<IConsumableEntity>> AllShells() const;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<WeightsOfChoiceConsumables> m_weights;
};
}
