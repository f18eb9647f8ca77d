#pragma once

#include "engine/base/Files.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "game/core/values/WrittenSettings.h"

/// The options that the game server sends.
inline engine::Json ServerOptions()
{
    engine::Json options = engine::Json::Parse(engine::ReadFile("content/server/options.json").value()).value();
    KV::WriteSettingsForClients(options.At("TavroData"));
    return options;
}

/// Returns the value at a path such as "tavro/0/price", creating missing object members.
inline engine::Json& At(engine::Json& document, std::string_view path)
{
    engine::Json* place = &document;
    for (const std::string& part : engine::Split(path, "/"))
        place = place->IsList() ? &place->Items().at(std::stoi(part)) : &place->At(part);
    return *place;
}
