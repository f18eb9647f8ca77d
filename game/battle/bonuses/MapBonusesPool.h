#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/Singletons.h"
#include "game/interfaces/battle/MapBonusType.h"

namespace engine
{
class Template;
}

namespace KV::Dustline
{
class MapBonusBase;

/// Loads the templates of the bonus objects, one for each MapBonusType.
class MapBonusesPool final : public SingletonNodeBehaviour<MapBonusesPool>
{
public:
    bool IsReady() const { return m_templates.Count() == engine::Members<MapBonusType>().size(); }
    /// A new bonus object at the parent's origin.
    engine::Ref<MapBonusBase> GetBonus(MapBonusType type, engine::Ref<engine::SceneObject> parent) const;

    void StepCreate() override;

private:
    engine::OrderedMap<MapBonusType, engine::Ref<engine::Template>> m_templates;
};
}
