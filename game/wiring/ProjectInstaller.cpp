/*
 * Builds the project-level bindings in two sets, a full one for the game and a small one for the
 * bot sandbox. Both start with the room client and both include the loggers; the full set adds the
 * data services and the platform services. Contracts are met either by a class named here or by a
 * template, in which case the template decides the implementation. Bindings marked AtOnce are
 * created without waiting for a request, while the others wait for their first use.
 */
#include "game/wiring/ProjectInstaller.h"

#include "engine/scene/inject/Binder.h"
#include "game/ads/analytics/Analytics.h"
#include "game/ads/analytics/EventSink.h"
#include "game/ads/analytics/FireBaseController.h"
#include "game/ads/networks/ChartboostImplimentation.h"
#include "game/ads/networks/HostAds.h"
#include "game/ads/networks/TapJoy.h"
#include "game/ads/networks/TipCardNetwork.h"
#include "game/ads/offers/GamesContainer.h"
#include "game/ads/video/AdvertisingController.h"
#include "game/battle/flow/GameManager.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/data/bundles/AssetBundlesLoader.h"
#include "game/data/link/EndReports.h"
#include "game/data/link/WebPageManager.h"
#include "game/data/scenes/Scenes.h"
#include "game/economy/bank/platform/TestStore.h"
#include "game/economy/production/ControllerForItemProduction.h"
#include "game/interfaces/ads/IAdsHost.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/ads/IAnalytics.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/ads/IChartboost.h"
#include "game/interfaces/ads/IFireBase.h"
#include "game/interfaces/ads/IGamesContainer.h"
#include "game/interfaces/ads/IOffersController.h"
#include "game/interfaces/ads/ITapJoy.h"
#include "game/interfaces/ads/IUniversalAnaliticModule.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/interfaces/chat/IPushWoosh.h"
#include "game/interfaces/clans/IClanController.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/interfaces/multiplayer/MasterChooserByScore.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "game/progression/tasks/TaskManager.h"
#include "game/ui/framework/items/ScreenLocker.h"
#include "game/wiring/AudioInstaller.h"
#include "game/wiring/RoomsInstaller.h"

using namespace engine;

namespace KV
{
namespace
{
// LoggersInstaller sits on a template, so the object must be created before it can bind anything.
// It is placed under the root of the services, and its Install then adds to the same Binder. The
// template must carry a LoggersInstaller component, because the result of Get is used straight
// away.
void InstallLoggers(Binder& bind)
{
    Services& services = bind.TheServices();
    services.Create("Installers/LoggersInstaller", {.parent = services.Root()})
        ->Get<DI::LoggersInstaller>()
        ->Install(bind);
}

/// All but the UI and the scene manager are created on first use.
void InstallData(Binder& bind)
{
    // The consumable events of the bots look up this sender by its identifier, so the string must
    // stay the same as in BotsInstaller.
    bind.Contract<ISender>("SenderConsumablesCoolDown").To<SenderBase>();
    bind.Contract<IUI>().FromTemplate("Entities/UI/UIRoot").AtOnce();
    bind.Contract<ISceneManager>().To<Scenes>().AtOnce();
    bind.Contract<IGameManager>().To<GameManager>();
    bind.Contract<ITaskManager>().To<TaskManager>();
    // The template is chosen once, while binding. With an empty rooms.address the rooms run inside
    // the game and MainData is used; with an address such as "host:port" it is MainDataWithOthers.
    // A later change of the setting doesn't alter this binding.
    bind.Contract<IMainData>().FromTemplate(
        HasSharedRooms() ? "_ProjectContext/MainDataWithOthers" : "_ProjectContext/MainData");
    // From here on the implementing class is set by the template, not by this code. Replacing an
    // implementation means changing the template, and moving a template means changing its path
    // here.
    bind.Contract<IProfile>().FromTemplate("_ProjectContext/Profile");
    bind.Contract<IDataContainer>().FromTemplate("_ProjectContext/DataContainer");
    bind.Contract<IGameData>().FromTemplate("_ProjectContext/GameData");
    bind.Contract<IConsole>().FromTemplate("_ProjectContext/RealtimeConsole");
    bind.Contract<IDataHandler>().FromTemplate("_ProjectContext/DataHandler");
    bind.Contract<IStore>().FromTemplate("_ProjectContext/Store");
    bind.Contract<ISocialSettings>().FromTemplate("_ProjectContext/SocialSettings");
    bind.Contract<IStatistics>().FromTemplate("_ProjectContext/Statistics");
    bind.Contract<IMatchMaker>().FromTemplate("_ProjectContext/MatchMaker");
    bind.Contract<IBank>().FromTemplate("_ProjectContext/BankController");
    bind.Contract<IEffects>().FromTemplate("_ProjectContext/Effects");
    bind.Contract<INotificationDispatcher>().FromTemplate("_ProjectContext/NotificationDispatcher");
    bind.Contract<IRoutineManager>().FromTemplate("_ProjectContext/RoutineManager");
    bind.Contract<IAwards>().FromTemplate("_ProjectContext/Awards");
    bind.Contract<IMailBox>().FromTemplate("_ProjectContext/MailBox");
    bind.Contract<IOffersController>().FromTemplate("_ProjectContext/OffersController");
}

// Unlike in InstallData, most services here are created at once, so they exist even if nothing
// requests them. Those without AtOnce, such as the platform store, the event sinks and the master
// choosers, wait for a request.
void InstallPlatform(Binder& bind)
{
    // This is a separate contract from IStore, which InstallData takes from a template.
    bind.Contract<IPlatformStore>().To<TestStore>();
    // Here "HostAds" is only the identifier of an AdNetwork binding. The class HostAds is bound
    // further down under IAdsHost.
    bind.Contract<AdNetwork>("HostAds").To<TipCardNetwork>();
    // The two sinks have the same class, and only the identifier tells them apart, so a consumer
    // must name the one it wants.
    bind.Contract<EventSink>("attribution").To<EventSink>();
    bind.Contract<EventSink>("analytics").To<EventSink>();
    bind.Contract<ITapJoy>().To<TapJoy>().AtOnce();
    bind.Contract<IPushWoosh>().FromTemplate("_ProjectContext/PushWoosh").AtOnce();
    bind.Contract<IAppsFlyerImpl>().FromTemplate("_ProjectContext/AppsFlyer").AtOnce();
    // TDDInstaller binds this signal again for the sandbox, because InstallSandboxProject doesn't
    // call InstallPlatform.
    bind.Contract<Signals::BundlesLoadedSignal>().To<Signals::BundlesLoadedSignal>();
    bind.Contract<AudioInstaller>().To<AudioInstaller>().AtOnce();
    bind.Contract<IInput>().FromTemplate("_ProjectContext/Input").AtOnce();
    bind.Contract<IOptions>().FromTemplate("_ProjectContext/Options").AtOnce();
    bind.Contract<IServerList>().FromTemplate("_ProjectContext/ServerList").AtOnce();
    bind.Contract<IDevelopmentData>().FromTemplate("_ProjectContext/DevelopmentData").AtOnce();
    bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
    bind.Contract<Localizer>().FromTemplate("_ProjectContext/Localizer").AtOnce();
    bind.Contract<IBattleStatistics>().FromTemplate("_ProjectContext/BattleStatistics").AtOnce();
    bind.Contract<ScreenLocker>().FromTemplate("_ProjectContext/ScreenLocker").AtOnce();
    bind.Contract<IClanController>().FromTemplate("_ProjectContext/ClanController").AtOnce();
    bind.Contract<IWebPageManager>().To<WebPageManager>().AtOnce();
    bind.Contract<IFireBase>().To<FireBaseController>().AtOnce();
    bind.Contract<IAnalytics>().To<Analytics>().AtOnce();
    bind.Contract<IUniversalAnaliticModule>().FromTemplate("_ProjectContext/UniversalAnaliticModule").AtOnce();
    bind.Contract<IAdsHost>().To<HostAds>().AtOnce();
    bind.Contract<IChartboost>().To<ChartboostImplimentation>().AtOnce();
    bind.Contract<IAdvertisingController>().To<AdvertisingController>().AtOnce();
    bind.Contract<IControllerForItemProduction>().To<ControllerForItemProduction>().AtOnce();
    bind.Contract<IAssetBundlesLoader>().To<AssetBundlesLoader>().AtOnce();
    bind.Contract<Http::Manager>().To<Http::Manager>().AtOnce();
    bind.Contract<Http::EndReports>().To<Http::EndReports>().AtOnce();
    bind.Contract<IGamesContainer>().To<GamesContainer>().AtOnce();
    bind.Contract<NET::Master::MasterChooseFactorsTest>().To<NET::Master::MasterChooseFactorsTest>();
    // The interface leads to the factors from JSON, while both concrete classes are also bound
    // under their own types. Consumers that ask for a concrete class are therefore not affected
    // when the interface is bound to another one.
    bind.Contract<NET::Master::IMasterChooseFactors>().To<NET::Master::MasterChooseFactorsFromJson>();
    bind.Contract<NET::Master::MasterChooseFactorsFromJson>().To<NET::Master::MasterChooseFactorsFromJson>();
    bind.Contract<NET::Master::MasterChooserByScore>().To<NET::Master::MasterChooserByScore>();
}
}

// Leaves out InstallData and InstallPlatform. TDDInstaller binds many of their contracts for the
// sandbox scene instead, among them IUI, ISceneManager and IProfile.
void InstallSandboxProject(Binder& bind)
{
    InstallRooms(bind);
    // InstallData normally binds this sender. The sandbox skips that function, but its bots still
    // need the sender for their consumable events.
    bind.Contract<ISender>("SenderConsumablesCoolDown").To<SenderBase>();
    InstallLoggers(bind);
}

// InstallRooms runs first, so the client is bound and the Dispatcher started before any binding
// that asks for creation at once is added. The loggers come before the platform services, most of
// which are created at once.
void InstallProject(Binder& bind)
{
    InstallRooms(bind);
    InstallData(bind);
    InstallLoggers(bind);
    InstallPlatform(bind);
}
}
