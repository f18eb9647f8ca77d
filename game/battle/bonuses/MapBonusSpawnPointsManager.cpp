/*
 * Ties the gathered bonus points to the start of the battle: the points are collected at creation,
 * and the BattleStart event activates them with the settings of their group.
 */
#include "engine/base/objects/Creatable.h"
#include "game/battle/bonuses/BonusPointsManager.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/maps/MapOptions.h"
#include "game/interfaces/multiplayer/Dispatcher.h"

using namespace engine;

namespace KV::Dustline
{
/// Starts the bonus points with the battle, with the settings that the game server has sent for their groups.
class MapBonusSpawnPointsManager final : public BonusPointsManager
{
public:
    void StepCreate() override
    {
        BonusPointsManager::StepCreate();
        Dispatcher::Subscribe(EventId::BattleStart, Bind<&MapBonusSpawnPointsManager::OnBattleStart>(this));
    }
    void StepDestroy() override
    {
        Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&MapBonusSpawnPointsManager::OnBattleStart>(this));
    }

private:
    void OnBattleStart(EventId, const EventInfo&) { ActivatePoints(); }

    // BlockForBots is virtual, so a BarrelPoint is kept from bots whatever its own field says.
    bool IsForBots(const BonusSpawnPoint& point) const override { return !point.BlockForBots(); }
    Ref<MapBonusPointSettings> SettingsOf(const BonusSpawnPoint&, int group) const override
    {
        Ref<MapOptions> options = m_battleServer->MapOptions();
        // Without map options the points of the group get null settings. They still receive their
        // ids, but the master schedules nothing for them.
        return options ? options->GetBonusPointSettingsByPointId(group) : nullptr;
    }

    Injected<IBattleServer> m_battleServer;
};

ENGINE_CLASS(MapBonusSpawnPointsManager)
}
