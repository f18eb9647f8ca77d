#pragma once

#include "engine/base/Object.h"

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
    bool ignoreNextClick = false;   // a press that has repeated is no click
    float firstThreshold = 0.8f;   // until the first repeat
    float baseThreshold = 0.4f;   // between repeats, at first
    float acceleration = 0.2f;   // by which share that shrinks

    float threshold = 0;
    int intervalSteps = 0;   // repeats until the next acceleration
    int curPhase = 0;
    int curStep = 0;
    double lastTime = 0;   // of the press or the last repeat
    double incrementTime = 1;
    int increment = 1;

    /// A new press.
    void Activate();
    bool ClickPermission() const { return curStep == 0 || !ignoreNextClick; }

    void Fields(engine::FieldList& fields);
};
}
