/*
 * Starts each press from the base delay and a single step, with the clock set to now, and lists
 * the five template settings by name.
 */
#include "game/ui/framework/core/KELHoldMode.h"

#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
void KELHoldMode::Activate()
{
    increment = 1;
    threshold = baseThreshold;
    intervalSteps = 1;
    curPhase = 0;
    curStep = 0;
    incrementTime = 0;
    lastTime = Time().Time();
}

void KELHoldMode::Fields(FieldList& fields)
{
    fields("enabled", enabled)("ignoreNextClick", ignoreNextClick)("firstThreshold", firstThreshold)(
        "baseThreshold", baseThreshold)("acceleration", acceleration);
}
}
