/*
 * Waits, frame by frame, until the first spawn preset has a vehicle, then ties the mark and the
 * needle to it, shows both and switches itself off.
 */
#include "game/devtools/sandbox/BotPointer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/devtools/sandbox/TDDBotDispatcher.h"
#include "game/ui/battle/hud/UIAimer.h"
#include "game/ui/battle/hud/UIAngler.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotPointer)

void BotPointer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("dispatcher", m_dispatcher)("mark", m_mark)("needle", m_needle);
}

void BotPointer::StepFrame()
{
    // The list must hold at least one preset, because at(0) throws on an empty one.
    const Ref<SceneObject> bot = m_dispatcher->SpawnPresets().at(0).VehicleTransform;
    if (!bot)
        return;
    m_mark->Follow(bot, Camera::Main());
    m_needle->PointAt(bot);
    m_mark->Here().SetActive(true);
    m_needle->Here().SetActive(true);
    SwitchOn(false);
}
}
