#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"
#include "game/interfaces/data/IProfile.h"

namespace KV
{
class ILogger;

/// Uploads the profile to the game server, which answers with its own when that is newer. Only one save runs at a time.
/// Calls during a save are answered together by the next one.
class ProfileSaves
{
public:
    using Write = std::function<engine::Json()>;
    using Load = std::function<bool(const engine::Json& envelope)>;   // returns false for a profile that it refuses
    ProfileSaves(Write write, Load load) : m_write(std::move(write)), m_load(std::move(load)) {}

    void Save(IProfile::SaveCallback finished = {});
    /// Has another save follow the running one, whose answer may be older than what the client knows now.
    void RepeatRunning() { m_isRequired |= m_isActive; }
    /// What the last save uploaded.
    const engine::Json& Uploaded() const { return m_uploaded; }

private:
    bool TakeAnswer(Http::Response& response, const std::string& uploaded, int64_t timestamp);
    bool TakeProfile(const engine::Json& envelope);
    void SaveFinished(Http::Response& response, bool success);

    Write m_write;
    Load m_load;
    engine::Json m_uploaded;
    int64_t m_heldVersion = 0;   // server timestamp of the profile that the client holds
    bool m_isActive = false;
    bool m_isRequired = false;   // another save was asked for during the active one
    std::vector<IProfile::SaveCallback> m_awaitedCallbacks;

    engine::Injected<ILogger> m_logger{"gameData"};
};
}
