#pragma once

#include "engine/base/Json.h"
#include "engine/base/Text.h"

/// The options that the game server sends.
inline engine::Json ServerOptions()
{
    std::ifstream file("content/server/options.json");
    return *engine::Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
}

/// The part of a document at "tavro/0/price". What is missing in an object is made.
inline engine::Json& At(engine::Json& document, std::string_view path)
{
    engine::Json* place = &document;
    for (const std::string& part : engine::Split(path, "/"))
        place = place->IsList() ? &place->Items().at(std::stoi(part)) : &place->At(part);
    return *place;
}
