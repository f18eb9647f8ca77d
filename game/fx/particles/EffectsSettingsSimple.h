#pragma once

#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/particles/EffectPositioner.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/IEffectsSettings.h"

namespace KV
{
class IUnitBehaviour;

/// The effect table of a vehicle or another object. It plays its entries by their target on EffectRequest.
class EffectsSettingsSimple final : public SubscriberComponent<>, public virtual IEffectsSettings
{
public:
    const std::vector<EffectPositioner>& GetEffects() const { return m_effects; }
    /// On its own object or above; none on scenery.
    engine::Ref<IUnitBehaviour> Unit() const;

    void AddElem(const std::string& name);
    /// Other entries with the same target fall silent too, when the table has already been used.
    void RemoveElem(int index);

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    using Lookup = std::map<EffectTarget, std::vector<size_t>>;   // places in the table

    const Lookup& Dictionary();

    std::vector<EffectPositioner> m_effects;
    std::optional<Lookup> m_dictionary;
};
}
