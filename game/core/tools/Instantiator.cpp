/*
 * Creates one object for each template in a folder, either in one of the two lifecycle steps or
 * when a caller asks. Both routes meet in Instantiate(), which refills m_instantiated and then
 * sends its message. Instantiated(), InstantiateAll() and DestroyAll() read that list, so their
 * answers cover the latest run only.
 */
#include "game/core/tools/Instantiator.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Instantiator)

Instantiator& Instantiator::Create(SceneObject& object, const std::string& path)
{
    Instantiator& made = object.Add<Instantiator>();
    made.m_path = path;
    return made;
}

void Instantiator::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("path", m_path)("setParent", m_setParent)("check", m_check)("method", m_method);
}

void Instantiator::StepCreate()
{
    if (m_method == Method::Awake)
        Instantiate();
}

void Instantiator::StepStart()
{
    if (m_method == Method::Start)
        Instantiate();
}

void Instantiator::Instantiate()
{
    m_instantiated.clear();
    for (const Ref<Template>& made : Resources::LoadAll<Template>(m_path))
    {
        bool isThere = m_check && FindObject(made->AssetName);
        Placement placement{.parent = m_setParent ? Ref(Here()) : nullptr};
        // A skipped template still gets a null entry, which keeps the list in step with the
        // templates and lets InstantiateAll() return a null at the same place.
        m_instantiated.push_back(isThere ? nullptr : m_container->Create(made, placement));
    }
    // Sent after the loop, so a receiver finds the list complete. An empty folder sends it too.
    Event(Message::Instantiated);
}

void Instantiator::DestroyAll()
{
    for (const Ref<SceneObject>& object : m_instantiated)
        Destroy(object);
    Destroy(*this);
}

void Instantiator::LogMissing(const SceneObject& object, const Class& wanted)
{
    Log::Info(Format("Instantiated object '{0}' has not component '{1}'", object.Name, wanted.Name()));
}
}
