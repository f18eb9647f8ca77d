#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "game/battle/bonuses/BarrelPoint.h"
#include "game/battle/bonuses/BonusPointsManager.h"
#include "game/interfaces/battle/MapBonusPointSettings.h"

using namespace engine;

namespace KV::Dustline
{
/// Starts the bonus points without waiting for the battle's start. Barrels explode, all other points repair.
class TutorialMapBonusSpawnPointsManager final : public BonusPointsManager
{
public:
    void StepStart() override { RunRoutine(ActivateInRoom()); }

private:
    static constexpr int repairBuffId = 10002;
    static constexpr int barrelBuffId = 10003;

    /// Only a master schedules bonuses, and the room is made a frame after the scene.
    Routine ActivateInRoom()
    {
        while (!m_rooms->CurrentRoom())
            co_await NextFrame();
        ActivatePoints();
    }

    bool IsForBots(const BonusSpawnPoint&) const override { return true; }
    Ref<MapBonusPointSettings> SettingsOf(const BonusSpawnPoint& point, int) const override
    {
        bool isBarrel = dynamic_cast<const SpecialPoints::BarrelPoint*>(&point);
        return New<MapBonusPointSettings>(isBarrel ? barrelBuffId : repairBuffId);
    }

    Injected<RoomClient> m_rooms;
};

ENGINE_CLASS(TutorialMapBonusSpawnPointsManager)
}
