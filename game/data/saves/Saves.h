#pragma once

#include "game/data/saves/SaveParameter.h"

namespace KV
{
/// The registry of the local saves used so far, one for each key.
class Saves : public engine::Object
{
public:
    static Saves& Instance();   // a PrefsSaves

    bool Contains(const std::string& key) const { return bool(TryGetValue(key)); }
    engine::Ref<SaveParameter> TryGetValue(const std::string& key) const;   // null when it is not registered
    void AddParameter(const engine::Ref<SaveParameter>& parameter) { m_parameters.push_back(parameter); }
    /// Returns the stored value, or the parameter's own when nothing was stored.
    engine::Value GetParameter(const engine::Ref<SaveParameter>& parameter);
    void SetParameter(const engine::Ref<SaveParameter>& parameter);

    static engine::Value Get(const engine::Ref<SaveParameter>& parameter) { return Instance().GetParameter(parameter); }
    static void Set(const engine::Ref<SaveParameter>& parameter) { Instance().SetParameter(parameter); }
    template<class T> static T Get(SaveKey key, T fallback)
    {
        return Get(engine::New<SaveParameter>(key, std::move(fallback))).template As<T>();
    }
    static void Set(SaveKey key, engine::Value value) { Set(engine::New<SaveParameter>(key, std::move(value))); }

    virtual void Save() = 0;
    virtual void Load() = 0;

protected:
    std::vector<engine::Ref<SaveParameter>> m_parameters;

private:
    engine::Ref<SaveParameter> Registered(const engine::Ref<SaveParameter>& parameter);
};

/// Keeps each value in the preferences.
class PrefsSaves final : public Saves
{
public:
    void Save() override;
    void Load() override;
};
}
