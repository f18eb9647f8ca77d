/*
 * Keeps numbered text files in one folder below the program's data folder, and can remove that
 * folder as a whole.
 */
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
    const std::filesystem::path file = Folder() / (std::to_string(nameFile) + ".txt");
    // A failed write is only logged, and the caller does not learn of it.
    if (!ReplaceFile(file, value))
        Log::Error(file.string() + " can't be written");
}

void JSONController::DeleteJsonFolder() { std::filesystem::remove_all(Folder()); }
}
