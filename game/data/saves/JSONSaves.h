#pragma once

#include "game/data/saves/Saves.h"

namespace engine
{
class Json;
}

namespace KV
{
/// Keeps all local saves in one file: "Parameters.dat" in the folder "Saves" of the program's data.
class JSONSaves final : public Saves
{
public:
    static std::string FullPath();

    void Save() override;
    void Load() override;   // a missing or unreadable file gives an empty list

private:
    static engine::Json Write(const SaveParameter& parameter);
    static engine::Ref<SaveParameter> Read(const engine::Json& entry);   // null for an invalid entry
};
}
