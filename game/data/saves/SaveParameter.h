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
    /// Throws for a value of any other type.
    SaveParameter(SaveKey key, engine::Value value);

    SaveKey Key() const { return m_key; }
    const engine::Ref<SaveParameter>& Additional() const { return m_additional; }
    /// Appends a member to the chain.
    void SetDepth(const engine::Ref<SaveParameter>& additional) { Last().m_additional = additional; }

    std::string FullKey() const;   // "Unit_5_Weapon"
    /// The preference key. It is computed at the first call and then fixed.
    const std::string& KeyString();
    /// Returns false when the chain contains a password key.
    bool CanBeSaved() const;

    const engine::Value& Get() const { return m_value; }   // this member's value
    const engine::Value& Value() const { return Last().m_value; }   // the stored value: that of the last member
    /// Both throw for a value of another type than the current one.
    void Set(const engine::Value& value);
    void SetValue(const engine::Value& value) { Last().Set(value); }

    // These use the Saves registry, where parameters with the same key share one value.
    void Save();
    engine::Value Load();
    engine::Value Load(const engine::Value& fallback);   // returns the fallback when nothing is stored

    // These access the preferences directly.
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
    /// Makes a chain with one member for each key. The last member holds the value, the others 0.
    SaveInt(int value, const std::vector<SaveKey>& keys);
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
