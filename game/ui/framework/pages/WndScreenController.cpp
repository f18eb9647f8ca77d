/*
 * Moves its window to the front again on each Micro50 update, which Init switches on, and plays
 * one of two button animations when the screen mode changes.
 */
#include "game/ui/framework/pages/WndScreenController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndScreenController)

void WndScreenController::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button);
}

void WndScreenController::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Micro50)
        Here().MoveToIndex(-1);
}

void WndScreenController::KELEventHandler(KELEvent event, KELParams& param)
{
    // The mode is read from the options and not from the event, so they must already hold the new
    // value.
    if (event == KELEvent::FullScreenMode)
        m_button->View().PlayAnimation(
            m_options->FullScreen() ? KELAnimationEvent::Custom1 : KELAnimationEvent::Custom2);
}
}
