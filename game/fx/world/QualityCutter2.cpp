/*
 * Switches scene objects on or off by the current quality level. The list comes from the
 * component's fields; creation applies it once and then subscribes to level changes, each of which
 * runs the whole list again through CheckAndRepaintAll.
 */
#include "game/fx/world/QualityCutter2.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(QualityCutter2)

void ObjectForQualityCutting::Fields(FieldList& fields)
{
    fields("targetObject", targetObject)("minQuality", minQuality)("maxQuality", maxQuality);
}

void QualityCutter2::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("objectsForQualityCheck", m_objectsForQualityCheck);
}

void QualityCutter2::StepCreate()
{
    // The event only reports changes, so the level already in force has to be applied here.
    CheckAndRepaintAll();
    Dispatcher::Subscribe(EventId::QualityLevelChanged, Bind<&QualityCutter2::OnQualityLevelChanged>(this));
}

void QualityCutter2::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::QualityLevelChanged, Bind<&QualityCutter2::OnQualityLevelChanged>(this));
}

/// Sets each object's own active flag, so an object below a hidden parent is correct when the parent is shown.
void QualityCutter2::CheckAndRepaintAll()
{
    // Both ends belong to the range: with 1 and 2, an object is active at levels 1 and 2 and
    // inactive at 0 and 3. Empty references are skipped.
    for (const auto& [object, lowest, highest] : m_objectsForQualityCheck)
        if (object)
            object->SetActive(lowest <= Quality::Level() && Quality::Level() <= highest);
}
}
