#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"
#include "engine/net/WebCall.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
class IProfile;
class ISceneManager;
class IServerList;
}

namespace Http
{
class Response;

/// The reports of ended battles, kept in the preferences until the game server has answered them: it may be away, and
/// the game may be closed meanwhile. They are sent in the order of the battles, since a car's first one of a day earns
/// double.
class EndReports final : public KV::NodeSenderBase, public virtual KV::ISubscriber
{
public:
    using Listener = std::function<void(int battleId, Response& answer)>;

    /// Keeps a report, given by the fields of its request. It replaces an earlier one of that battle.
    void Keep(int battleId, const engine::WebFields& fields);
    /// Sends the reports, unless the server is away. One that is refused holds up no other.
    engine::Routine Send(Listener answered);
    /// Sends them every few seconds until all are answered or the next battle begins.
    void KeepSending(Listener answered);

    void Reaction(KV::Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Routine SendThoseOfLastRun();
    engine::Routine SendAgain(Listener answered);
    bool IsOfThisPlayer(const engine::Json& report) const;
    void Remove(const engine::Json& report);
    void LeaveOutEvents(const engine::Json& report);
    void Store() const;

    std::vector<engine::Json> m_reports;   // of all accounts that have played here

    engine::Injected<KV::IServerList> m_serverList;
    engine::Injected<KV::IProfile> m_profile;
    engine::Injected<KV::ISceneManager> m_sceneManager;
};
}
