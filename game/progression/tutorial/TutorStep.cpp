/*
 * Binds the names that the content uses to the members of a tutorial step and its two parts, and
 * answers the two questions that depend on the player's device. A step holds the variants for all
 * devices side by side, so the caller passes in the input or the controls type when it asks.
 */
#include "game/progression/tutorial/TutorStep.h"

#include "engine/resources/Fields.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV
{
void TutorialInfoPanel::Fields(FieldList& fields) { fields("type", Type)("panelName", Name); }

void TutorUIElemetnActivater::Fields(FieldList& fields)
{
    fields("name", Name)("window", Window)("enabled", Enabled)("forMobile", ForMobile);
}

void TutorStep::Fields(FieldList& fields)
{
    fields("stepName", StepName)("stepType", StepType)("elementID", ElementID)("text", Text)("startDelay", StartDelay);
    // The plain name belongs to the desktop window; only the mobile one names its device.
    fields("waitForWindow", WaitForWindowDesktop)("waitForWindowMobile", WaitForWindowMobile);
    fields("arrowSide", ArrowSide)("clansPos", ClansPos);
    fields("id", ID)("targetID", TargetID)("taskText", TaskText);
    fields("textDuration", TextDuration)("completeDelay", CompleteDelay);
    fields("dark", Dark)("complete", Complete)("showOnMinimap", ShowOnMinimap)("cameraQuake", CameraQuake);
    fields("timeStop", TimeStop)("infinityTooltip", InfinityTooltip)("buffOn", BuffOn);
    fields("allowButtons", AllowButtons)("allowAxises", AllowAxises)("panels", Panels);
    fields("enableTaskTargets", EnableTaskTargets)("disableTaskTargets", DisableTaskTargets);
    fields("enableElements", EnableElements)("botPoints", BotPoints);
}

KELWindow TutorStep::WaitForWindow(const IInput& input) const
{
    return input.IsMobile() ? WaitForWindowMobile : WaitForWindowDesktop;
}

std::string TutorStep::GetPanelName(ControlsType type) const
{
    // If several panels have this type, the first in the list wins.
    auto panel = std::ranges::find(Panels, type, &TutorialInfoPanel::Type);
    return panel == Panels.end() ? "" : panel->Name;
}
}
