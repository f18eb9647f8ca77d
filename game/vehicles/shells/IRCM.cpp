/*
 * Drops a decoy along its own down direction, speeding up until it nears the ground or leaves its
 * range.
 */
#include "game/vehicles/shells/IRCM.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/Layer.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(IRCM)

void IRCM::Fields(FieldList& fields)
{
    Shell::Fields(fields);
    fields("accelerationRatio", m_accelerationRatio);
}

void IRCM::Activate(const IUnitBehaviour& owner, Shot shot)
{
    // The shot must be changed before the base call, which takes it over by move.
    if (shot.consumable)
        shot.damage = Cut(shot.consumable->Settings()[Setting::Damage]->RandomValue());
    shot.crit = false;
    Shell::Activate(owner, std::move(shot));
    // With no local turn, the decoy falls along its parent's down direction.
    Here().SetLocalTurn({});
}

void IRCM::StepFrame()
{
    namespace Layer = Korvane::LiteralKeys::Layer;
    LayerMask ground = Layer::Mask({Layer::Key::Default, Layer::Key::Terrain, Layer::Key::Water});
    Hit hit;
    if (IsOutOfRange() || Physics::Ray(Here().Position(), -Vec3::Up, GROUND_CHECK_RAY_LENGTH, ground, hit))
        return Disactivate();
    // The ratio applies per frame: towards a speed of 100 from rest, the default 0.25 gives 25,
    // then 43.75.
    m_currentSpeed = Lerp(m_currentSpeed, m_shot.info.speed, m_accelerationRatio);
    Advance(-Here().Up(), m_currentSpeed * Time().FrameTime());
}
}
