#pragma once

#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "game/core/values/Setting.h"

#include <stdexcept>

namespace KV
{
// The numbers of vehicles, supplies and buffs stand in the server's tables as `"settings": { "hp": 1000, "rpm": 300 }`.
// Clients read them as a list of { "setting", "level", "isVip", "value" }. Server and bot sandbox share this step.

/// A number runs from 0 to itself, and [16.2, 19.8] between the two. "25%" is a share.
inline engine::Json ClamperFor(Setting setting, const engine::Json& written)
{
    double least = 0;
    double current = written.Number();
    double most = current;
    if (written.IsList())
    {
        least = written.Items().at(0).Number();
        most = written.Items().at(1).Number();
        current = (least + most) / 2;
    }
    else if (written.IsText())
    {
        current = std::stod(written.Text()) / 100;
        least = most =
            setting == Setting::HP ? 0 : current;   // without a maximum it is a share of the vehicle's health
    }
    return engine::Json::Object({{"min", least}, {"current", current}, {"max", most}});
}

/// Throws for a name that is no member of Setting.
inline void AddEntries(engine::Json& list, const engine::Json& numbers, int level, bool isVip)
{
    for (const auto& [name, number] : numbers.Members())
    {
        const std::optional<Setting> setting = engine::Parse<Setting>(name, engine::ParseRules::AnyCase);
        if (!setting)
            throw std::runtime_error("there is no setting \"" + name + "\"");
        list.Add(engine::Json::Object(
            {{"setting", int(*setting)}, {"level", level}, {"isVip", isVip}, {"value", ClamperFor(*setting, number)}}));
    }
}

/// For what a clan improves, `written` is a list of levels. What paid upkeep changes stands there under "premium".
inline engine::Json SettingsForClients(const engine::Json& written)
{
    engine::Json list = engine::Json::List();
    if (written.IsObject())
        AddEntries(list, written, 0, false);
    for (size_t level = 0; level < written.Items().size(); ++level)
    {
        engine::Json numbers = written.Items()[level];
        const engine::Json premium = numbers["premium"];
        numbers.Remove("premium");
        AddEntries(list, numbers, int(level), false);
        for (const auto& [name, number] : premium.Members())
            numbers.Set(name, number);
        AddEntries(list, numbers, int(level), true);
    }
    return list;
}

inline void WriteSettingsForClients(engine::Json& tavroData)
{
    for (const char* table : {"tavro", "consumables", "buffs"})
        for (engine::Json& entry : tavroData.At(table).Items())
            try
            {
                if (engine::Json* settings = entry.Find("settings"))
                    *settings = SettingsForClients(*settings);
            }
            catch (const std::exception& error)
            {
                throw std::runtime_error(std::string(table) + " " + entry["id"].NumberText() + ": " + error.what());
            }
}
}
