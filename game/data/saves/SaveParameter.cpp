/*
 * Names a saved value by a chain of parameters and moves it to and from the preferences. The last
 * member holds the stored value, while the members before it only add to the key. Save and Load go
 * through the Saves registry, which calls SaveToSystem and LoadFromSystem on the parameter
 * registered for the key. The chain has to be complete before KeyString is first called.
 */
#include "game/data/saves/SaveParameter.h"

#include "engine/base/maths/Random.h"
#include "engine/resources/Prefs.h"
#include "game/data/saves/Saves.h"

using namespace engine;

namespace KV
{
SaveParameter::SaveParameter(SaveKey key, engine::Value value) : m_key(key), m_value(std::move(value))
{
    // An empty value is refused too. The later type branches rely on this check: what is neither
    // int nor float must be a string.
    if (!m_value.Is<int>() && !m_value.Is<float>() && !m_value.Is<std::string>())
        throw std::invalid_argument("no local save can hold " + m_value.Text());
}

std::string SaveParameter::FullKey() const
{
    // Unit 5, Weapon 2 and Crew give "Unit_5_Weapon_2_Crew"; the last member's value stays out of
    // the name.
    return NameOf(m_key) + (m_additional ? "_" + m_value.Text() + "_" + m_additional->FullKey() : "");
}

const std::string& SaveParameter::KeyString()
{
    if (m_keyString.empty())
        m_keyString = "_" + FullKey();
    return m_keyString;
}

bool SaveParameter::CanBeSaved() const
{
    bool isPassword = m_key == SaveKey::Password || m_key == SaveKey::RememberPassword;
    return !isPassword && (!m_additional || m_additional->CanBeSaved());
}

void SaveParameter::Set(const engine::Value& value)
{
    if (value.IsEmpty() || &value.ClassOf() != &m_value.ClassOf())
        throw std::invalid_argument(FullKey() + " can't take " + value.Text());
    m_value = value;
}

void SaveParameter::Save() { Saves::Set(*this); }

Value SaveParameter::Load() { return Saves::Get(*this); }

Value SaveParameter::Load(const engine::Value& fallback) { return Prefs::Has(KeyString()) ? Load() : fallback; }

void SaveParameter::SaveToSystem()
{
    if (!CanBeSaved())
        return;
    const engine::Value& value = Value();
    if (value.Is<int>())
        Prefs::Set(KeyString(), value.As<int>());
    else if (value.Is<float>())
        Prefs::Set(KeyString(), value.As<float>());
    else
        Prefs::Set(KeyString(), value.As<std::string>());
}

void SaveParameter::LoadFromSystem()
{
    engine::Value& held = Last().m_value;
    // The held value is passed as the default, so it stays when nothing is stored.
    if (held.Is<int>())
        held = Prefs::Int(KeyString(), held.As<int>());
    else if (held.Is<float>())
        held = Prefs::Float(KeyString(), held.As<float>());
    else
        held = Prefs::Text(KeyString(), held.As<std::string>());
}

std::string SaveParameter::ToString()
{
    if (m_id < 0)
        m_id = Random::Global().Range(0, 32768);
    return std::to_string(m_id) + " - " + KeyString() + ": " + Value().Text();
}

SaveInt::SaveInt(int value, const std::vector<SaveKey>& keys) : SaveInt(keys.empty() ? SaveKey::None : keys.front(), 0)
{
    for (size_t i = 1; i < keys.size(); ++i)
        SetDepth(New<SaveInt>(keys[i], 0));
    // This comes last because each SetDepth moves the end of the chain. Keys Unit and Weapon with
    // the value 7 give "_Unit_0_Weapon" holding 7.
    SetValue(value);
}
}
