#include "game/fx/effects/ResourcesContainer.h"

#include "engine/base/Format.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
void Resource::Fields(FieldList& fields) { fields("id", m_id)("resource", m_resource); }

void ResourcesContainer::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("path", m_path);
}

Ref<Resource> ResourcesContainer::Find(int id)
{
    if (m_resourcesByID.IsEmpty())
        for (const Ref<Resource>& resource : Resources())
            if (!m_resourcesByID.Add(resource->ID(), resource))
                Log::Error(
                    Format("Effect '{0}' already added to dictionary! ID: {1}", resource->Path(), resource->ID()),
                    this);
    return m_resourcesByID.Get(id);
}

Pending<Ref<SceneObject>> ResourcesContainer::Instantiate(int id, Ref<SceneObject> parent)
{
    return Load(id).Map([self = Ref<ResourcesContainer>(*this), parent](const Ref<Template>& made) {
        return self->Here().TheServices().Create(made, {.position = {}, .turn = {}, .parent = parent});
    });
}

Pending<Ref<Template>> ResourcesContainer::Load(int id)
{
    return Pending<Ref<Template>>([self = Ref<ResourcesContainer>(*this), id](Answer<Ref<Template>> answer) {
        Ref<Resource> resource = self->Find(id);
        if (!resource)
            return answer.Fail(Format("Effect {0} is not found", id));

        std::string path = resource->Path();
        auto give = [=](const Ref<Template>& made) mutable {
            self->m_loadedResources[path] = made;
            made ? answer.Give(made) : answer.Fail(Format("Effect {0} was not found; Path: '{1}'", id, path));
        };
        if (auto known = self->m_loadedResources.find(path); known != self->m_loadedResources.end())
            give(Ref<Template>(known->second));
        else
            AssetBundleManager::LoadAssetAsync<Template>("vfx", self->m_path + path)
                .Then(&*self, give, [give](const std::string&) mutable { give(nullptr); });
    });
}
}
