/*
 * Lets all parameters with the same KeyString share one registered object. GetParameter and
 * SetParameter look it up or add it through Registered, then exchange its value with the
 * preferences. PrefsSaves does the same exchange for the whole registry at once.
 */
#include "game/data/saves/Saves.h"

#include "engine/base/Global.h"

using namespace engine;

namespace KV
{
Saves& Saves::Instance()
{
    static Global<Ref<Saves>> instance;
    if (!*instance)
        instance = Ref<Saves>(New<PrefsSaves>());
    return **instance;
}

Ref<SaveParameter> Saves::TryGetValue(const std::string& key) const
{
    auto found =
        std::ranges::find_if(m_parameters, [&](const auto& parameter) { return parameter->KeyString() == key; });
    return found == m_parameters.end() ? nullptr : *found;
}

/// Returns the parameter that is registered for the same key; the first one is registered itself.
Ref<SaveParameter> Saves::Registered(const Ref<SaveParameter>& parameter)
{
    if (Ref<SaveParameter> known = TryGetValue(parameter->KeyString()))
        return known;
    AddParameter(parameter);
    return parameter;
}

Value Saves::GetParameter(const Ref<SaveParameter>& parameter)
{
    // This may be another object than the one passed in, which then keeps its old value; the
    // result is only in the return value.
    Ref<SaveParameter> known = Registered(parameter);
    known->LoadFromSystem();
    return known->Value();
}

void Saves::SetParameter(const Ref<SaveParameter>& parameter)
{
    Ref<SaveParameter> known = Registered(parameter);
    // Throws when the key was first registered with another type, before anything is written.
    known->SetValue(parameter->Value());
    known->SaveToSystem();
}

void PrefsSaves::Save()
{
    for (const Ref<SaveParameter>& parameter : m_parameters)
        parameter->SaveToSystem();
}

void PrefsSaves::Load()
{
    for (const Ref<SaveParameter>& parameter : m_parameters)
        parameter->LoadFromSystem();
}
}
