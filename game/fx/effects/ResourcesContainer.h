#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Pending.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/SenderBase.h"
#include "game/fx/effects/Resource.h"

namespace engine
{
class RoomClient;
class Template;
}

namespace KV
{
/// The base of the effect and sound services: finds the rows of a table by id, and creates objects from the templates
/// that they name in the bundle "vfx". A row's id is expected to equal its position.
class ResourcesContainer : public NodeSenderBase
{
public:
    using NewObject = engine::Pending<engine::Ref<engine::SceneObject>>;

    virtual std::vector<engine::Ref<Resource>> Resources() const = 0;
    /// Built at the first call. Of rows with the same id the first one counts.
    const engine::OrderedMap<int, engine::Ref<Resource>>& ResourcesByID();
    /// The parent of objects that are placed in the world: the template's "container", else this object.
    engine::SceneObject& Container();

    /// Gives nothing for an id beyond the table. With "syncronize" the object belongs to the multiplayer room and is
    /// created on every client; only the master can ask for one.
    NewObject Instantiate(int id, engine::Vec3 position, engine::Rotation rotation, engine::ValueList data = {});
    /// Creates a local object without a parent. Each template is loaded once.
    NewObject InstantiateResource(int id, engine::Vec3 position, engine::Rotation rotation);

    void Fields(engine::FieldList& fields) override;

protected:
    /// Returns null for an unknown id.
    engine::Ref<Resource> Find(int id) { return ResourcesByID().Get(id); }

    /// The rows of the table, which are records in the file and shared objects here.
    template<class Row>
    static void RowFields(engine::FieldList& fields, std::string_view name, std::vector<engine::Ref<Row>>& rows)
    {
        std::vector<Row> records;
        for (const engine::Ref<Row>& row : rows)
            records.push_back(*row);
        fields(name, records);
        rows.clear();
        for (const Row& record : records)
            rows.push_back(engine::New<Row>(record));
    }

private:
    engine::Pending<engine::Ref<engine::Template>> Load(int id);

    engine::Ref<engine::SceneObject> m_container;
    std::string m_path = "FX/";   // the folder in the bundle
    bool m_syncronize = false;
    engine::OrderedMap<int, engine::Ref<Resource>> m_resourcesByID;
    std::map<std::string, engine::Ref<engine::Template>> m_loadedResources;   // null: the load has failed
    engine::Injected<engine::RoomClient> m_rooms{engine::Optional};
};
}
