/*
 * Sets out how a bot's move is steered: BeginMove takes the unit, its target and a direction, and
 * WhatShouldDo turns input data into a decision. Both data types are left to the implementation.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace Navigation
{
class IBotMovable;

/// Decides the next action in every frame of a move.
template<class TypeInputData, class TypeOutputData> class ILogicMoveModule
{
public:
    virtual bool BeganMove() const = 0;
    virtual bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) = 0;
    virtual TypeOutputData WhatShouldDo(const TypeInputData& inputData, bool ignoreProjectionsComparation) = 0;
    virtual bool ThisUnitIsMovingNow(const IBotMovable& unit) const = 0;
};
}
