#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/data/GameMode.h"

namespace KV
{
/// Switches its object off unless the battle is of this mode.
class GameModeOnly final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    GameMode m_mode = GameMode::Team;
};
}
