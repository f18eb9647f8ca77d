#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/text/Json.h"

namespace KV
{
class IUnitBehaviour;
}

/// Looks into the running battle, so that what several clients hold can be compared.
namespace KV::BattleProbe
{
engine::Json State();
std::optional<engine::Vec3> PositionOf(int playerId);
/// Puts a vehicle with its front against the arm of a team's base, facing clockwise, for this frame.
void HoldAgainstBase(IUnitBehaviour& unit, int baseTeam);
void HoldAgainstEnemyBase();   // the own vehicle
void HoldAt(engine::Vec2 place);   // the own vehicle, at x and z
void Hit(int playerId, int damage);
void EndRoomTime();   // on the master
}
