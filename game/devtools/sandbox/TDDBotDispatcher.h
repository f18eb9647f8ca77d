#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/bots/IBotDispatcher.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBattleStatistics;
class IGameManager;
class IMainData;
class IProfile;
class ISpawnPoints;

/// Makes one bot for each spawn preset of the sandbox scene, and puts their vehicles back on request.
class TDDBotDispatcher final : public engine::Component, public virtual IBotDispatcher
{
public:
    struct SpawnPreset
    {
        int vehicleId = 1;
        int spawnPositionId = 0;
        std::vector<engine::Ref<engine::SceneObject>> points;   // waypoints, driven in a loop

        int photonViewId = 0;   // the bot's id, once it is made
        engine::Ref<engine::SceneObject> VehicleTransform;   // none until the bot's AI has started
        int currentWaypoint = 0;

        void Reset() { currentWaypoint = 0; }
        engine::Vec3 Destination() const;
        void Fields(engine::FieldList& fields);
    };

    std::vector<SpawnPreset>& SpawnPresets() { return m_spawnPresets; }
    void SpawnAllPresets();
    /// Puts every vehicle back on its spawn point, from where it begins its loop again.
    void ResetPresets();
    void SetBotTransform(int viewId, engine::Ref<engine::SceneObject> transform);
    int NextBotPhotonId();
    engine::Colour GetColorDebug(int botId) const;

    engine::Ref<BotController> CreateBot(BotBehaviours behaviour) override;
    int GetNewBotLayer(int team) const override;
    void OnMasterSwitched(EventId id, const EventInfo& info) override { NotImplemented(); }
    std::string Description() const override { return "[TDDBotDispatcher]"; }
    void Reaction(Message message, engine::Params& parameters) override { NotImplemented(); }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    static std::vector<engine::Colour> DefaultColours();

    std::vector<engine::Colour> m_colorsPathes = DefaultColours();   // by bot
    std::vector<SpawnPreset> m_spawnPresets;
    int m_photonId = 0;   // the last one handed out
    engine::OrderedMap<int, engine::Ref<BotController>> m_allBots;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<ISpawnPoints> m_spawnPoints;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
