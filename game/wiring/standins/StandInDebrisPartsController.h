/*
 * Takes no charge of debris.
 */
#pragma once

#include "game/interfaces/fx/IDebrisPartsController.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInDebrisPartsController final : public StandIn<IDebrisPartsController>
{
public:
    /* lifeTime starts no timer here, so the piece is neither tracked nor removed. */
    void Add(engine::SceneObject& piece, float lifeTime, engine::Ref<engine::RigidBody> body) override {}
};
}
