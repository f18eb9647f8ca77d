#pragma once

#include <filesystem>

#include "server/books/Catalogue.h"

namespace server
{

/// The tables in content/server/: the options sent to clients, and the server-only rules.
struct GameContent
{
    explicit GameContent(const std::filesystem::path& contentFolder);

    std::string Version;   // of the game
    engine::Json Options;
    std::string PriceList;   // digest of the options
    engine::Json Rules;
    std::string PageLayout;   // HTML around every web page
    engine::Json PageTexts;   // their translations
    Catalogue Goods;
};

}
