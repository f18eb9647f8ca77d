#include "game/data/saves/JSONController.h"

#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

using namespace engine;

namespace KV
{
std::filesystem::path JSONController::Folder() { return App::DataFolder() / "Saves"; }

void JSONController::Save(int nameFile, const std::string& value)
{
    WriteFile(std::to_string(nameFile) + ".txt", value);
}

void JSONController::DeleteJsonFolder() { std::filesystem::remove_all(Folder()); }

void JSONController::WriteFile(const std::string& name, const std::string& text)
{
    if (!ReplaceFile(Folder() / name, text))
        Log::Error((Folder() / name).string() + " can't be written");
}
}
