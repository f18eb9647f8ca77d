#pragma once

#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Pending.h"
#include "game/core/bus/SenderBase.h"
#include "game/fx/effects/Resource.h"

namespace engine
{
class Template;
}

namespace KV
{
/// Finds the rows of a table by id, and makes objects from what they name in the bundle "vfx".
class ResourcesContainer : public NodeSenderBase
{
public:
    virtual std::vector<engine::Ref<Resource>> Resources() const = 0;
    /// None for an unknown id.
    engine::Ref<Resource> Find(int id);

    /// A new object below the parent. It is loaded once for each path.
    engine::Pending<engine::Ref<engine::SceneObject>> Instantiate(int id, engine::Ref<engine::SceneObject> parent);

    void Fields(engine::FieldList& fields) override;

private:
    engine::Pending<engine::Ref<engine::Template>> Load(int id);

    std::string m_path = "FX/";   // the folder in the bundle
    engine::OrderedMap<int, engine::Ref<Resource>> m_resourcesByID;   // filled at the first use
    std::map<std::string, engine::Ref<engine::Template>> m_loadedResources;   // none: it is missing
};
}
