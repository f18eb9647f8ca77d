#pragma once

#include "engine/input/Pointer.h"
#include "engine/program/Program.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/controls/ScrollView.h"

#include <benchmark/benchmark.h>

/// Measures frames in which the mouse wheel scrolls a list from one end to the other and back. The pointer must be over
/// the list.
inline void MeasureScrolling(benchmark::State& state, engine::Program& program, const engine::ScrollView& list)
{
    constexpr float nearEnd = 0.001f;
    float notches = -1;
    for (auto _ : state)
    {
        const float before = list.Position().y;
        if (before < nearEnd)
            notches = 1;
        else if (before > 1 - nearEnd)
            notches = -1;
        engine::Pointer::Turn(notches);
        program.Frame(0.02);
        engine::Canvas::UpdateAll();
        if (list.Position().y == before)
            return state.SkipWithError("the list doesn't scroll");
    }
}
