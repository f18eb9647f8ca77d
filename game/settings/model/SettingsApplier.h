#pragma once

#include "engine/base/Value.h"
#include "game/interfaces/settings/SettingsTab.h"

namespace KV
{
/// The base for appliers of a single option. Its operations do nothing; the game's options are applied page by page,
/// through IGameSettingsApplier.
class SettingsApplier
{
public:
    virtual ~SettingsApplier() = default;

    virtual void Apply(const engine::ValueList& parameters) {}
    virtual engine::Value Get() const { return {}; }
    virtual void Save() {}
    virtual void Load() {}

    const SettingsTab tab;

protected:
    explicit SettingsApplier(SettingsTab tab) : tab(tab) {}
};

/// The applier of an option whose value is a T.
template<class T> class TypedApplier final : public SettingsApplier
{
public:
    explicit TypedApplier(SettingsTab tab) : SettingsApplier(tab) {}
};

using FloatApplier = TypedApplier<float>;
using BoolApplier = TypedApplier<bool>;
using IntApplier = TypedApplier<int>;
using StringApplier = TypedApplier<std::string>;
}
