/*
 * Binds the services of the bot sandbox scene, where bots drive without the full set of project
 * services. It mixes substitute classes, templates from TDDBots and classes or templates that the
 * project installer uses too. The bindings add to those of InstallSandboxProject, which brings the
 * room client, the cool-down sender and the loggers. Install ends by passing the same Binder to
 * BotsInstaller, which leaves the target manager and the routes to this installer.
 */
#include "game/wiring/TDDInstaller.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/data/bundles/AssetBundlesLoader.h"
#include "game/devtools/sandbox/TDDGameManager.h"
#include "game/devtools/substitutes/TDDBattleConnectManager.h"
#include "game/devtools/substitutes/TDDBattleController.h"
#include "game/devtools/substitutes/TDDBuffDispatcher.h"
#include "game/devtools/substitutes/TDDDataContainer.h"
#include "game/devtools/substitutes/TDDGameController.h"
#include "game/devtools/substitutes/TDDLoggerHost.h"
#include "game/devtools/substitutes/TDDPlayerListController.h"
#include "game/devtools/substitutes/TDDProfile.h"
#include "game/devtools/substitutes/TDDScenes.h"
#include "game/devtools/substitutes/TDDTargetManager.h"
#include "game/devtools/substitutes/TDDUI.h"
#include "game/fx/destruction/DebrisPartsController.h"
#include "game/fx/world/PostProcessingQualityChanger.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/bots/IBotRoutes.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"
#include "game/wiring/BotsInstaller.h"

using namespace engine;

namespace KV::DI
{
ENGINE_CLASS(TDDInstaller)

void TDDInstaller::Fields(FieldList& fields) { fields("GiveBotsConsumables", m_giveBotsConsumables); }

void TDDInstaller::Install(Binder& bind)
{
    bind.Contract<ILogger>("TDDInstaller").To<TDDLoggerHost>().PerBinding();
    // The substitutes marked AtOnce exist even if nothing in the scene asks for them; those
    // without it, such as TDDDataContainer, are created on first use.
    bind.Contract<IUI>().To<TDDUI>().AtOnce();
    bind.Contract<IBattleController>().To<TDDBattleController>().AtOnce();
    bind.Contract<IBuffDispatcher>().To<TDDBuffDispatcher>().AtOnce();
    bind.Contract<IPlayerListController>().To<TDDPlayerListController>().AtOnce();
    bind.Contract<IDataContainer>().To<TDDDataContainer>();
    bind.Contract<IConnector>().To<TDDBattleConnectManager>().AtOnce();
    bind.Contract<ISceneManager>().To<TDDScenes>().AtOnce();
    bind.Contract<IGameManager>().To<TDDGameManager>();
    bind.Contract<IDebrisPartsController>().To<DebrisPartsController>().AtOnce();
    bind.Contract<IMainData>().FromTemplate("TDDBots/TDDMainData");
    // Uses spawn points already placed in the scene instead of creating them. Inactive objects are
    // passed over here, whereas the other FromScene bindings below accept them.
    bind.Contract<ISpawnPoints>().FromScene(Inactive::Skip);
    bind.Contract<IProfile>().To<TDDProfile>().AtOnce();
    // The path is the same as in InstallData, so a change to this template affects both the game
    // and the sandbox. The same holds for the other _ProjectContext templates below.
    bind.Contract<IMatchMaker>().FromTemplate("_ProjectContext/MatchMaker");
    bind.Contract<IGameData>().FromTemplate("TDDBots/GameData").AtOnce();
    bind.Contract<ISounds>().FromTemplate("TDDBots/Sounds");
    bind.Contract<IStatistics>().FromTemplate("TDDBots/Statistics");
    bind.Contract<BattleDataContainer>().To<BattleDataContainer>();
    bind.Contract<IEffects>().FromTemplate("_ProjectContext/Effects").AtOnce();
    bind.Contract<IRoutineManager>().FromTemplate("_ProjectContext/RoutineManager");
    // The signal and the bundle loader below are the classes that InstallPlatform binds, not
    // substitutes.
    bind.Contract<Signals::BundlesLoadedSignal>().To<Signals::BundlesLoadedSignal>();
    bind.Contract<IInput>().FromTemplate("TDDBots/Input").AtOnce();
    bind.Contract<IOptions>().FromTemplate("TDDBots/Options").AtOnce();
    bind.Contract<IServerList>().FromTemplate("_ProjectContext/ServerList").AtOnce();
    bind.Contract<IDevelopmentData>().FromTemplate("TDDBots/DevelopmentData").AtOnce();
    bind.Contract<IBattleStatistics>().FromTemplate("_ProjectContext/BattleStatistics").AtOnce();
    bind.Contract<IAssetBundlesLoader>().To<AssetBundlesLoader>().AtOnce();
    bind.Contract<IGameController>().To<TDDGameController>();
    bind.Contract<ITeamManager>().FromTemplate("TDDBots/TeamManager");
    bind.Contract<ICollidersContainer>().FromTemplate("TDDBots/CollidersContainer");
    bind.Contract<PostProcessingQualityChanger>().FromScene(Inactive::Include);
    bind.Contract<IConsole>().FromScene(Inactive::Include);
    // The time and trigger templates come from BattleContext, as the bot settings in BotsInstaller
    // do, so edits to them reach the sandbox as well.
    bind.Contract<ITimeDispatcher>().FromTemplate("BattleContext/TimeDispatcher");
    bind.Contract<ITriggerSystem>().FromTemplate("BattleContext/TriggerSystem");

    // Has to be bound here, because BotsInstaller returns before its own ITargetManager binding
    // when the scene isn't a battle.
    bind.Contract<ITargetManager>().To<TDDTargetManager>();
    bind.Contract<IBotRoutes>().FromScene(Inactive::Include);
    // The installer is a temporary that is gone after this statement, so the functions it
    // registers must hold copies of what they need. Its conditions model is created at once and
    // reads GameData::options, which must be loaded by then. With Scene::Sandbox the bots get
    // CarBotAiTest and three attack tactics, but no BotConditionsUpdater.
    BotsInstaller(BotsInstaller::Scene::Sandbox, m_giveBotsConsumables).Install(bind);
}
}
