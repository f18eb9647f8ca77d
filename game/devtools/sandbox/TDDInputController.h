#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/vehicles/input/InputController.h"

namespace KV
{
/// The input hub without an interface: it hears no windows, keeps its controls type, and sends the two driving axes in
/// every frame.
class TDDInputController final : public InputController
{
public:
    bool IsMoveOnCheckPoint() const override { NotImplemented(); }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;

private:
    void PollAxes() override;
};
}
