#include "game/data/saves/JSONController.h"

#include "engine/base/App.h"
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

/// The old file stays in place until the new one is complete.
void JSONController::WriteFile(const std::string& name, const std::string& text)
{
    const std::filesystem::path file = Folder() / name;
    const std::filesystem::path draft = file.string() + ".part";
    std::filesystem::create_directories(Folder());
    std::error_code error;
    const bool isWritten = bool(std::ofstream(draft, std::ios::binary) << text << std::flush);
    if (isWritten)
        std::filesystem::rename(draft, file, error);
    if (!isWritten || error)
        Log::Error(file.string() + " can't be written");
}
}
