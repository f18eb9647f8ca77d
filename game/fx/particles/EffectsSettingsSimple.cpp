/*
 * Plays table entries in answer to effect requests. At start the component subscribes to the unit
 * found by Unit() and to that unit's weapon, where they exist, and Reaction then matches each
 * request by its target. The lookup behind this is built on first use and holds indices into the
 * table, not pointers, so whatever removes an entry must also correct the indices.
 */
#include "game/fx/particles/EffectsSettingsSimple.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectsSettingsSimple)

void EffectsSettingsSimple::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("effects", m_effects);
}

Ref<IUnitBehaviour> EffectsSettingsSimple::Unit() const { return Here().GetAbove<IUnitBehaviour>(); }

void EffectsSettingsSimple::StepStart()
{
    Ref<IUnitBehaviour> unit = Unit();
    if (unit)
        unit->AddSubscriber(*this);
    if (unit && unit->Weapon())
        unit->Weapon()->AddSubscriber(*this);
}

void EffectsSettingsSimple::Reaction(Message message, Params& parameters)
{
    // Unit and weapon share this handler, so other messages end here.
    if (message != Message::EffectRequest)
        return;
    auto entries = Dictionary().find(PickByValue<EffectTarget>(parameters));
    if (entries == Dictionary().end())
        return;
    bool play = PickByName<Message::EffectRequest, bool>(parameters, "plays");
    bool attach = PickByName<Message::EffectRequest, bool>(parameters, "setsParent");
    for (size_t place : entries->second)
        m_effects[place].Play(attach, play);
}

const EffectsSettingsSimple::Lookup& EffectsSettingsSimple::Dictionary()
{
    if (m_dictionary)
        return *m_dictionary;
    Lookup& lookup = m_dictionary.emplace();
    for (size_t place = 0; place < m_effects.size(); ++place)
    {
        // Runs once for an entry, since a built lookup is returned above.
        m_effects[place].CheckPoints(Here());
        lookup[m_effects[place].Effect().Target].push_back(place);
    }
    return lookup;
}

void EffectsSettingsSimple::AddElem(const std::string& name)
{
    EffectPositioner& entry = m_effects.emplace_back();
    entry.SetName(name);
    entry.AddPoint(Here());
}

void EffectsSettingsSimple::RemoveElem(int index)
{
    // The target is read before the erase, and at() throws on a bad index before anything has
    // changed.
    EffectTarget target = m_effects.at(size_t(index)).Effect().Target;
    m_effects.erase(m_effects.begin() + index);
    if (!m_dictionary)
        return;
    m_dictionary->erase(target);
    for (auto& [other, places] : *m_dictionary)
        for (size_t& place : places)
            place -= place > size_t(index);
}
}
