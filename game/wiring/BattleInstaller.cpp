/*
 * Fills the container of a battle scene, tying each interface to a class, a template or an object
 * already in the scene. Two bindings depend on circumstances, the post-processing and the gizmo
 * drawer, and the bots' bindings are added to the same container at the end.
 */
#include "game/wiring/BattleInstaller.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/battle/buffs/BattleBuffFactory.h"
#include "game/battle/events/BattleTasksManager.h"
#include "game/battle/flow/GameController.h"
#include "game/battle/teams/SpawnPoints.h"
#include "game/data/link/BattleServer.h"
#include "game/devtools/aids/GizmoDrawer.h"
#include "game/fx/destruction/DebrisPartsController.h"
#include "game/fx/ground/Skidmarks.h"
#include "game/fx/world/PostProcessingQualityChanger.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBonusPointsContainer.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"
#include "game/wiring/BotsInstaller.h"

using namespace engine;

namespace KV::DI
{
ENGINE_CLASS(BattleInstaller)

void BattleInstaller::Fields(FieldList& fields) { fields("GiveBotsConsumables", m_giveBotsConsumables); }

void BattleInstaller::Install(Binder& bind)
{
    bind.Contract<IGameController>().To<GameController>();
    bind.Contract<IBattleServer>().To<Http::BattleServer>();
    bind.Contract<IBattleTasksManager>().To<BattleTasksManager>().AtOnce();
    bind.Contract<IDebrisPartsController>().To<DebrisPartsController>().AtOnce();
    bind.Contract<ITeamManager>().FromTemplate("BattleContext/TeamManager");
    bind.Contract<ITimeDispatcher>().FromTemplate("BattleContext/TimeDispatcher");
    bind.Contract<ITriggerSystem>().FromTemplate("BattleContext/TriggerSystem");
    bind.Contract<ICollidersContainer>().FromTemplate("BattleContext/CollidersContainer");
    bind.Contract<IBattleEventQueue>().FromTemplate("BattleContext/BattleEventQueue").AtOnce();
    // FindForMode runs during the installation itself, so the spawn points have to be in the scene
    // by then.
    bind.Contract<ISpawnPoints>().FromInstance(SpawnPoints::FindForMode());
    bind.Contract<BattleDataContainer>().To<BattleDataContainer>();
    bind.Contract<BattleBuff::Factory>().To<BattleBuff::Factory>();
    // Include lets the search also find objects that are switched off in the scene.
    bind.Contract<Dustline::IBonusPointsContainer>().FromScene(Inactive::Include);
    bind.Contract<Skidmarks>().FromScene(Inactive::Include);
    // Optional: in a scene without this component neither contract is bound here, so users of them
    // must cope with that. Where it exists, one object serves both contracts, the second under the
    // name "Map".
    if (Ref<PostProcessingQualityChanger> look = FindFirst<PostProcessingQualityChanger>(Inactive::Include))
    {
        bind.Contract<PostProcessingQualityChanger>().FromInstance(look);
        bind.Contract<IPostProcessing>("Map").FromInstance(look);
    }
    // Any value other than exactly "on" leaves the drawer unbound.
    if (App::Setting("debug.gizmos") == "on")
        bind.Contract<GizmoDrawer>().To<GizmoDrawer>().AtOnce();
    // Passes on the flag that Fields exposes as GiveBotsConsumables, so whether bots get
    // consumables is set in the data of this component.
    BotsInstaller(BotsInstaller::Scene::Battle, m_giveBotsConsumables).Install(bind);
}
}
