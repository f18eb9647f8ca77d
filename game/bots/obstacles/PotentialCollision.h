#pragma once

#include "game/interfaces/bots/navigation/IObstacle.h"

namespace Navigation
{
/// A point of a vehicle's outline or course that is about to run into something.
struct PotentialCollision
{
    engine::Vec3 Point;
    engine::Ref<IObstacle> Obstacle;   // none for the edge of the navigation mesh
};
}
