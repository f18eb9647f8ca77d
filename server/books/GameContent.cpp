#include "server/books/GameContent.h"

#include "engine/base/Files.h"
#include "game/core/values/WrittenSettings.h"

using namespace engine;

namespace server
{

namespace
{

std::string ReadContentFile(const std::filesystem::path& file)
{
    std::optional<std::string> text = ReadFile(file);
    if (!text)
        throw std::runtime_error("Can't read " + file.string());
    return *text;
}

Json ReadTable(const std::filesystem::path& file)
{
    std::string error;
    std::optional<Json> table = Json::Parse(ReadContentFile(file), &error);
    if (!table)
        throw std::runtime_error("Can't read " + file.string() + ": " + error);
    return *table;
}

Json ReadOptions(const std::filesystem::path& file)
{
    Json options = ReadTable(file);
    try
    {
        KV::WriteSettingsForClients(options.At("TavroData"));
    }
    catch (const std::exception& error)
    {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
    return options;
}

}

GameContent::GameContent(const std::filesystem::path& contentFolder)
    : Version(ReadTable(contentFolder / "project.json")["version"].Text()),
      Options(ReadOptions(contentFolder / "server/options.json")),
      Rules(ReadTable(contentFolder / "server/rules.json")),
      PageLayout(ReadContentFile(contentFolder / "server/page.html")),
      PageTexts(ReadTable(contentFolder / "server/pageTexts.json")),
      Goods(Options["TavroData"])
{
}

}
