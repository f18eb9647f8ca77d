#include "server/books/GameContent.h"

using namespace engine;

namespace server
{

namespace
{

Json ReadTable(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    std::stringstream text;
    text << stream.rdbuf();
    std::string error;
    std::optional<Json> table = Json::Parse(text.view(), &error);
    if (!table)
        throw std::runtime_error("Can't read " + file.string() + ": " + error);
    return *table;
}

}

GameContent::GameContent(const std::filesystem::path& contentFolder)
    : Version(ReadTable(contentFolder / "project.json")["version"].Text()),
      Options(ReadTable(contentFolder / "server/options.json")),
      Rules(ReadTable(contentFolder / "server/rules.json")),
      Goods(Options["TavroData"])
{
}

}
