#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// Auto-repeat of a held view: it gets faster, and finally takes larger steps. Times are seconds of game time.
struct KELHoldMode
{
    // Set by the template
    bool enabled = false;
    bool ignoreNextClick = false;   // a press that has repeated doesn't also click
    float firstThreshold = 0.8f;   // delay before the first repeat
    float baseThreshold = 0.4f;   // initial delay between repeats
    float acceleration = 0.2f;   // the fraction by which that delay shrinks

    float threshold = 0;
    int intervalSteps = 0;   // repeats until the next acceleration
    int curPhase = 0;
    int curStep = 0;
    double lastTime = 0;   // time of the press or of the last repeat
    double incrementTime = 1;
    int increment = 1;

    /// Resets the state for a new press.
    void Activate();
    bool ClickPermission() const { return curStep == 0 || !ignoreNextClick; }

    void Fields(engine::FieldList& fields);
};
}
