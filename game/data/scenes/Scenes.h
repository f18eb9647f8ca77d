#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/MapType.h"

namespace engine
{
class AssetBundleLoadLevelOperation;
class RoomClient;
}

namespace KV
{
class IAwards;
class IBattleStatistics;
class IEffects;
class ILogger;
class IMatchMaker;
class IProfile;
class IUI;

/// Changes scenes, always through the small loader scene, so that two large ones are never in memory together and the
/// hangar opens only after the battle's awards have arrived.
class Scenes final : public NodeSenderBase, public virtual ISceneManager
{
public:
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    engine::Ref<IMapEntity> CurrentMap() const override { return m_currentMap; }
    bool InBattle() const override;
    engine::Ref<IMapEntity> HangarMap() const override;
    const std::vector<engine::Ref<IMapEntity>>& Maps() const override { return m_maps; }
    const std::vector<engine::Ref<IMapEntity>>& BattleMaps() const override;
    void GoToLoadingScene() override;

private:
    using Map = engine::Ref<IMapEntity>;
    using Load = engine::Ref<engine::AssetBundleLoadLevelOperation>;

    Map FindMap(const std::string& path) const;
    const std::vector<Map>& MapsOf(MapType type) const;
    engine::Routine AddServerMaps();

    void RequestMap(std::string path, MapType type);
    engine::Routine EnterBattle();

    void OnSceneActivated();
    engine::Routine LeaveLoader();
    static Load StartLoading(const IMapEntity& map);
    engine::Routine Finish();
    void ReturnWithoutBattle();

    bool IsInWrongHangar() const;
    engine::Routine ChangeHangar();

    std::vector<Map> m_maps;
    std::map<MapType, std::vector<Map>> m_mapsByType;   // battle maps only once the game server offers them
    Map m_currentMap;
    Map m_previousMap;   // the scene before the current one, not counting the loader scene
    Map m_mapToLoad;   // loaded after the loader scene; null means the default hangar
    engine::Run m_leaving;   // LeaveLoader
    bool m_prevIsBattle = false;   // whether m_previousMap is a battle
    bool m_hasBattleFailed = false;   // the requested map could not be loaded
    bool m_waitingForHangarReinit = false;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IAwards> m_awards;
    engine::Injected<IEffects> m_effects;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_log{"scenes"};
};
}
