/*
 * Answers questions about the device and its operating system: locale, bundle id, installed
 * applications and full screen. LoadCulture turns the result of GetLocale into the shared
 * gameCulture, with a default culture when none is found. The locale and the launcher folders come
 * from environment variables, read through one helper.
 */
#include "game/interfaces/data/GameData.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/render/Screen.h"
#include "game/core/log/ILogger.h"
#include "game/core/text/Culture.h"
#include "game/core/tools/Game.h"

using namespace engine;

// GameData: questions to the operating system
namespace KV
{
namespace
{
constexpr std::pair<Game, const char*> androidBundleIds[] = {
    {Game::Hullstorm, "com.korvane.hullstorm"},
    {Game::HullstormAmazon, "com.korvane.hullstorm"},
    {Game::Bastiel, "com.korvane.bastiel"},
    {Game::BastielAmazon, "com.korvane.bastiel"},
    {Game::Dustline, "com.korvane.dustline"},
    {Game::DustlineAmazon, "com.korvane.dustline"},
};

// An empty variable counts as unset, so with an empty LC_ALL GetLocale goes on to LC_NUMERIC and
// then to LANG.
std::string Environment(const char* name, const std::string& fallback = "")
{
    const char* value = std::getenv(name);
    return value && *value ? value : fallback;
}
}

std::string GameData::GetLocale()
{
    const std::string locale = Environment("LC_ALL", Environment("LC_NUMERIC", Environment("LANG")));   // "de_DE.UTF-8"
    // Cuts off the encoding and a modifier: "de_DE.UTF-8" becomes "de_DE" and then "de-DE". A
    // locale without a country, such as "C", has one part and gives "Error".
    const std::vector<std::string> parts = Split(locale.substr(0, locale.find_first_of(".@")), "_");
    return parts.size() == 2 ? parts[0] + "-" + parts[1] : "Error";
}

void GameData::LoadCulture()
{
    const std::optional<Culture> culture = Culture::Find(GetLocale());
    gameCulture = culture.value_or(Culture());
    if (culture)
        Log::Info("Loaded locale " + culture->name);
    else
        m_logger->Warning("System.Exception: Loaded locale {0}", gameCulture->name);
}

std::string GameData::GetBundleId()
{
    if (!App::Product().empty() || !*m_instance)
        return App::Product();
    for (const auto& [game, id] : androidBundleIds)
        if (game == (*m_instance)->m_currentGame)
            return id;
    return "";
}

/// On a desktop, an application counts as installed when it has a launcher: a desktop entry named after its id.
bool GameData::IsPackageIntalled(const std::string& packageID)
{
    // A slash would let the path lead out of the applications folder.
    if (packageID.empty() || packageID.find('/') != std::string::npos)   // the id comes from the server
        return false;
    std::vector<std::string> folders = Split(Environment("XDG_DATA_DIRS", "/usr/local/share:/usr/share"), ":");
    folders.push_back(Environment("XDG_DATA_HOME", Environment("HOME") + "/.local/share"));
    return std::ranges::any_of(folders, [&](const std::filesystem::path& folder) {
        // With an error code, exists doesn't throw, so a folder that can't be read merely counts
        // as one without the launcher.
        std::error_code ignored;
        return std::filesystem::exists(folder / "applications" / (packageID + ".desktop"), ignored);
    });
}

void GameData::NoFullscreenForGameroom()
{
    if (Screen::IsFullScreen())
        Screen::SetFullScreen(false);
}
}
