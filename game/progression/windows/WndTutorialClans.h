#pragma once

#include "game/progression/windows/WndCoach.h"

namespace KV
{
class KELParams;
class KELViewEventArgs;

/// The coach of the clan tutorial. A click anywhere leads to the next step.
class WndTutorialClans final : public WndCoach
{
public:
    /// The tutorial number, the text, and the coach's column and row.
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void PlaceCoach(engine::Vec2 code);
};
}
