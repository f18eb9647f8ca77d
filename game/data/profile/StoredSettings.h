#pragma once

#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class ILocalization;
class IOptions;

namespace Logger
{
class LogsManager;
}

/// The settings of this client that the game server keeps in the profile: language, game mode and log levels.
class StoredSettings
{
public:
    int Language() const;

    void LoadLanguage(int language);
    static void LoadGameMode(const engine::Json& profile);
    void LoadLogLevels(const engine::Json& channels);

private:
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IOptions> m_options;
    engine::Injected<Logger::LogsManager> m_logsManager;
};
}
