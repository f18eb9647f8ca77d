/*
 * Switches lists of objects on and off by quality level, at the start and again with each quality
 * event, until the component is destroyed.
 */
#include "game/fx/world/QualityCutter.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(QualityCutter)

void QualityCutter::QualityCutterSetting::Fields(FieldList& fields)
{
    fields("qualityLevel", qualityLevel)("objectsToEnable", objectsToEnable)("objectsToDisable", objectsToDisable);
}

void QualityCutter::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("settings", m_settings);
}

void QualityCutter::StepCreate()
{
    Dispatcher::Subscribe(EventId::QualityLevelChanged, Bind<&QualityCutter::OnQualityLevelChanged>(this));
}

void QualityCutter::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::QualityLevelChanged, Bind<&QualityCutter::OnQualityLevelChanged>(this));
}

void QualityCutter::Refresh()
{
    if (m_settings.empty())
        return Log::Error("Quality cutter settings not found!", &Here());
    const QualityCutterSetting& setting = FindCurrentSetting();
    // Disabling comes first, so an object in both lists ends up active.
    SetObjectsActivity(setting.objectsToDisable, false);
    SetObjectsActivity(setting.objectsToEnable, true);
}

const QualityCutter::QualityCutterSetting& QualityCutter::FindCurrentSetting() const
{
    // A best of 0 means that no later entry has suited yet, so the first entry's own level is not
    // compared. With levels 3, 0, 2 the quality 1 picks entry 1, and quality 2 picks entry 2. The
    // list must not be empty, which Refresh checks before the call.
    size_t best = 0;
    for (size_t i = 1; i < m_settings.size(); ++i)
        if (int level = m_settings[i].qualityLevel;
            level <= Quality::Level() && (best == 0 || level > m_settings[best].qualityLevel))
            best = i;
    return m_settings[best];
}
}
