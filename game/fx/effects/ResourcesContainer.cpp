/*
 * Turns an id into an object. Load() finds the row, loads the template at its path and remembers
 * the outcome, and InstantiateResource() creates a local object from it. Instantiate() takes the
 * same way unless the container is synchronized; then the master spawns the object through the
 * room. The index by id is built once from Resources() and kept, while the size checks read the
 * table afresh.
 */
#include "game/fx/effects/ResourcesContainer.h"

#include "engine/base/Format.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/core/log/ColoredDebug.h"

using namespace engine;

namespace KV
{
// The kind is not among these fields; FXEffect adds it as "type".
void Resource::Fields(FieldList& fields) { fields("id", m_id)("resource", m_resource); }

void ResourcesContainer::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("container", m_container)("path", m_path)("syncronize", m_syncronize);
}

SceneObject& ResourcesContainer::Container() { return m_container ? *m_container : Here(); }

const OrderedMap<int, Ref<Resource>>& ResourcesContainer::ResourcesByID()
{
    // An empty table leaves the index empty, so the next call tries again.
    if (m_resourcesByID.IsEmpty())
        for (const Ref<Resource>& resource : Resources())
            if (!m_resourcesByID.Add(resource->ID(), resource))
                Log::Error(
                    Format("Effect '{0}' already added to dictionary! ID: {1}", resource->Path(), resource->ID()),
                    this);
    return m_resourcesByID;
}

ResourcesContainer::NewObject ResourcesContainer::Instantiate(int id, Vec3 position, Rotation rotation, ValueList data)
{
    const std::vector<Ref<Resource>> table = Resources();
    if (id >= int(table.size()))
        return {};
    // A negative id must not index the table below. It goes to the lookup by id instead, which
    // fails unless a row bears that id.
    if (!m_syncronize || id < 0)
        return InstantiateResource(id, position, rotation);
    if (!m_rooms || !m_rooms->IsMaster())
        return {};

    // The id is a position here but a key in Load(), so both ways reach the same row only while
    // ids equal positions.
    const std::string path = m_path + table[size_t(id)]->Path();
    ColoredDebug::Log(
        Here().Name + " InstantiateSceneObject: [" + path + "]", this, std::vector<std::string>{"yellow"});
    // Only a spawned object receives the data; a local one is created without it.
    return NewObject::Of(m_rooms->Spawn(path, position, rotation, Owner::Room, std::move(data)));
}

ResourcesContainer::NewObject ResourcesContainer::InstantiateResource(int id, Vec3 position, Rotation rotation)
{
    return Load(id).Map([self = Ref<ResourcesContainer>(*this), position, rotation](const Ref<Template>& made) {
        return self->Here().TheServices().Create(made, {.position = position, .turn = rotation});
    });
}

Pending<Ref<Template>> ResourcesContainer::Load(int id)
{
    return Pending<Ref<Template>>([self = Ref<ResourcesContainer>(*this), id](Answer<Ref<Template>> answer) {
        Ref<Resource> resource = self->Find(id);
        if (!resource)
        {
            const std::string error = Format("Effect {0} is not found", id);
            Log::Error(error, &*self);
            return answer.Fail(error);
        }

        // The path is taken once and serves as the key, since an effect's path can change while
        // the load is under way. Each variant gets its own entry.
        std::string path = resource->Path();
        // Failures are recorded like successes, so a path that failed once fails again at once,
        // without another request to the bundle.
        auto give = [=](const Ref<Template>& made) mutable {
            self->m_loadedResources[path] = made;
            made ? answer.Give(made) : answer.Fail(Format("Effect {0} was not found; Path: '{1}'", id, path));
        };
        // The callback writes to this same map entry, so it gets a copy of the reference and not
        // the entry itself.
        if (auto known = self->m_loadedResources.find(path); known != self->m_loadedResources.end())
            give(Ref<Template>(known->second));
        else if (id >= int(self->Resources().size()))
            answer.Fail("Too much effects");
        else
            AssetBundleManager::LoadAssetAsync<Template>("vfx", self->m_path + path)
                .Then(&*self, give, [give](const std::string&) mutable { give(nullptr); });
    });
}
}
