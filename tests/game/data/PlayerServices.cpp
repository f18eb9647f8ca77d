/*
 * Binds the real data services and profile next to the fakes of this struct. Bind provides
 * MainData and DataContainer from their templates, and BindProfile exchanges the profile and adds
 * the services around it.
 */
#include "tests/game/data/PlayerServices.h"

#include "engine/scene/inject/Binder.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/RoutineManager.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"

using namespace engine;
using namespace KV;

void PlayerServices::BindProfile(Binder& bind)
{
    // LinkTest::SetUp has bound the fake profile before it calls Install, so that binding must go
    // before the real one takes its place.
    bind.TheServices().Unbind<IProfile>();
    bind.Contract<IProfile>().FromTemplate("_ProjectContext/Profile").AtOnce();
    bind.Contract<IBank>().FromInstance(bank);
    bind.Contract<IMailBox>().FromInstance(mailBox);
    bind.Contract<IBattleStatistics>().FromInstance(battleStatistics);
    bind.Contract<IWebPageManager>().FromInstance(webPages);
    bind.Contract<IControllerForItemProduction>().FromInstance(productions);
}

void PlayerServices::Bind(Binder& bind)
{
    // Bound under a name, which sets it apart from any other ISender.
    bind.Contract<ISender>("SenderConsumablesCoolDown").FromInstance(coolDowns);
    bind.Contract<IStore>().FromInstance(store);
    bind.Contract<IStatistics>().FromInstance(statistics);
    bind.Contract<ISceneManager>().FromInstance(scenes);
    bind.Contract<INotificationDispatcher>().FromInstance(notifications);
    bind.Contract<IRoutineManager>().To<RoutineManager>();
    bind.Contract<IDataContainer>().FromTemplate("_ProjectContext/DataContainer").AtOnce();
    bind.Contract<IMainData>().FromTemplate("_ProjectContext/MainData").AtOnce();
}
