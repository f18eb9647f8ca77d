/*
 * Turns the registered parameters into a JSON list and back. Save writes the head of each chain
 * through Write, and Load empties the registry and refills it through Read, which refuses entries
 * it can't rebuild. Write and Read call themselves for the rest of a chain, so each member is one
 * "next" level deeper in the file.
 */
#include "game/data/saves/JSONSaves.h"

#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"
#include "game/data/saves/JSONController.h"

using namespace engine;

namespace KV
{
std::string JSONSaves::FullPath() { return JSONController::Folder() / "Parameters.dat"; }

/// { "key": "Unit", "int": 5, "next": { … } }: the value's field is named after its type.
Json JSONSaves::Write(const SaveParameter& parameter)
{
    Json entry = Json::Object({{"key", NameOf(parameter.Key())}});
    const engine::Value& value = parameter.Get();
    if (value.Is<int>())
        entry.Set("int", value.As<int>());
    else if (value.Is<float>())
        entry.Set("float", value.As<float>());
    else
        entry.Set("text", value.As<std::string>());
    if (parameter.Additional())
        entry.Set("next", Write(*parameter.Additional()));
    return entry;
}

Ref<SaveParameter> JSONSaves::Read(const Json& entry)
{
    std::optional<SaveKey> key = Parse<SaveKey>(entry["key"].Text());
    engine::Value value;
    // The first field that fits decides the type. When none does, the value stays empty and the
    // entry is refused below, as is one with an unknown key name.
    if (entry["int"].IsWhole())
        value = entry["int"].Int();
    else if (entry["float"].IsNumber())
        value = float(entry["float"].Number());
    else if (entry["text"].IsText())
        value = entry["text"].Text();
    if (!key || value.IsEmpty())
        return {};

    Ref<SaveParameter> parameter = New<SaveParameter>(*key, value);
    if (const Json* next = entry.Find("next"))
    {
        // One invalid member makes the whole entry invalid, because a shortened chain would form
        // another key and so name a different save.
        Ref<SaveParameter> additional = Read(*next);
        if (!additional)
            return {};
        parameter->SetDepth(additional);
    }
    return parameter;
}

void JSONSaves::Save()
{
    Json list = Json::List();
    for (const Ref<SaveParameter>& parameter : m_parameters)
        if (parameter->CanBeSaved())
            list.Add(Write(*parameter));
    if (!StoredJson::Write(FullPath(), list))
        Log::Error(FullPath() + " can't be written");
}

void JSONSaves::Load()
{
    // Entries are appended below, so without this a second Load would register every key twice.
    m_parameters.clear();
    const Json list = StoredJson::Read(FullPath(), Json::Kind::List).value_or(Json());
    for (const Json& entry : list.Items())
    {
        if (Ref<SaveParameter> parameter = Read(entry))
            m_parameters.push_back(parameter);
        else
            Log::Error(FullPath() + " has an invalid entry: " + entry.Write());
    }
}
}
