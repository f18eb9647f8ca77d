/*
 * Narrows the input controller to a few messages and sends the driving axes itself. Controls go on
 * at the start, after the settings are read, and off when the battle is about to end.
 */
#include "game/devtools/sandbox/TDDInputController.h"

#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/Input.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDInputController)

void TDDInputController::StepStart()
{
    ReadSettings();
    EnableControls(true);
}

void TDDInputController::PollAxes()
{
    for (Axis axis : {Axis::Horizontal, Axis::Vertical})
        SendAxis(axis, Korvane::Input::GetAxis(NameOf(axis)));
}

void TDDInputController::Reaction(Message message, Params& parameters)
{
    constexpr Message heard[] = {Message::Axis, Message::SettingsChanged, Message::EnableButton};
    if (message == Message::PrepareToEndBattle)
        EnableControls(false);   // no interface decides here who has them
    else if (std::ranges::count(heard, message) > 0)
        InputController::Reaction(message, parameters);
}
}
