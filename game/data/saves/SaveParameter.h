#pragma once

#include "engine/base/Value.h"
#include "game/data/saves/SaveKey.h"

namespace KV
{
/// A value that is stored on the device: an int, a float or a text. It may end a chain of parameters that only form its
/// name: `Unit` with the value 5, followed by `Weapon`, is the weapon of vehicle 5.
class SaveParameter : public engine::Object
{
public:
    /// Throws for a value of any other kind.
    SaveParameter(SaveKey key, engine::Value value);

    SaveKey Key() const { return m_key; }
    const engine::Ref<SaveParameter>& Additional() const { return m_additional; }
    /// Puts one more member behind the last.
    void SetDepth(const engine::Ref<SaveParameter>& additional) { Last().m_additional = additional; }

    std::string FullKey() const;   // "Unit_5_Weapon"
    /// The name under which it is stored. It is made at the first use and stays.
    const std::string& KeyString();
    /// Passwords never reach the disk.
    bool CanBeSaved() const;

    const engine::Value& Get() const { return m_value; }   // the member's own
    const engine::Value& Value() const { return Last().m_value; }
    /// Throws for a value of another type than the current one.
    void SetValue(const engine::Value& value);

    // Through the registry, where parameters of one name share one value
    void Save();
    engine::Value Load();
    engine::Value Load(const engine::Value& fallback);   // for what was never stored

    // Straight to and from the preferences
    void SaveToSystem();
    void LoadFromSystem();

    std::string ToString();

private:
    const SaveParameter& Last() const { return m_additional ? m_additional->Last() : *this; }
    SaveParameter& Last() { return m_additional ? m_additional->Last() : *this; }

    SaveKey m_key;
    engine::Value m_value;
    engine::Ref<SaveParameter> m_additional;
    std::string m_keyString;
    int m_id = -1;   // tells parameters apart in log lines
};

struct SaveInt final : SaveParameter
{
    SaveInt(SaveKey key, int value) : SaveParameter(key, value) {}
};

struct SaveFloat final : SaveParameter
{
    SaveFloat(SaveKey key, float value) : SaveParameter(key, value) {}
};

struct SaveString final : SaveParameter
{
    explicit SaveString(SaveKey key, std::string value = "") : SaveParameter(key, std::move(value)) {}
};
}
