/*
 * Binds the services that bots need, with m_isBattle choosing between a fighting set and a sandbox
 * set. Install runs the groups one after another on the same Binder, and the functions registered
 * here fetch their inputs from Services when they run, not while binding. The conditions model
 * links the groups: it collects the expression factories bound for a battle and supplies the
 * updater and the consumable events.
 */
#include "game/wiring/BotsInstaller.h"

#include "game/bots/ai/BotAiFactory.h"
#include "game/bots/ai/CarBotAiTest.h"
#include "game/bots/conditions/BotConditionsUpdater.h"
#include "game/bots/conditions/BotConsumablesConditionsFromModel.h"
#include "game/bots/conditions/TacticalExpressions.h"
#include "game/bots/conditions/UseConsumableBotEvent.h"
#include "game/bots/consumables/BotChooserConsumables.h"
#include "game/bots/population/BotChooserUnitByClass.h"
#include "game/bots/population/DispatcherStartPoints.h"
#include "game/bots/population/ItemsOfBotsInRoom.h"
#include "game/bots/tactics/AttackTactics.h"
#include "game/bots/tactics/AttackTacticsChecker.h"
#include "game/bots/targets/TargetManager.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"

using namespace engine;

namespace KV::DI
{
namespace
{
// The fold over the comma operator adds one binding for each listed type, in list order. They
// share one contract, so services.All in InstallConditions can gather them without knowing the
// types.
template<class... Expression> void InstallExpressionFactories(Binder& bind)
{
    using namespace TacticalExpressions;
    (bind.Contract<ITacticalExpressionByUnitFactory>().To<ExpressionFactory<Expression>>(), ...);
}

void InstallExpressions(Binder& bind)
{
    using namespace TacticalExpressions;
    bind.Contract<DataExpressions>().To<DataExpressions>();
    InstallExpressionFactories<TypeTankOfGoalExpression, NumberAttackingGoalExpression, NumberAttackingExpression,
        IsRadiusCleanExpression, HPGoalExpression, HPExpression, GoalAimingOnAllyExpression, DistanceToGoalExpression,
        DetectedExpression, DebuffExpression, BurningExpression, AimedExpression>(bind);
}
}

void BotsInstaller::Install(Binder& bind) const
{
    // In the sandbox this installer binds no expression factories, so it adds nothing to the
    // collection that the conditions model receives.
    if (m_isBattle)
        InstallExpressions(bind);
    InstallBot(bind);
    InstallConditions(bind);
    InstallConsumables(bind);
    InstallAttackTactics(bind);
    InstallMover(bind);
}

void BotsInstaller::InstallBot(Binder& bind) const
{
    bind.Contract<IBotSettings>().FromTemplate("BattleContext/BotSettings");
    bind.Contract<IDispatcherStartPoints>().To<DispatcherStartPoints>();
    bind.Contract<IBotChooserUnit>().To<BotChooserUnitByClass>();
    bind.Contract<Bot::Photon::ItemsOfBotsInRoom>().To<Bot::Photon::ItemsOfBotsInRoom>();
    // The early return keeps the sandbox from getting a second ITargetManager beside the
    // TDDTargetManager that TDDInstaller binds. It also leaves out the dummy AI factory.
    if (!m_isBattle)
    {
        bind.Contract<IBotAiFactory>().To<BotAiFactory<CarBotAiTest>>();
        return;
    }
    bind.Contract<ITargetManager>().To<TargetManager>();
    bind.Contract<IBotAiFactory>().To<BotAiFactory<CarBotAI>>();
    // The second template argument puts the same factory template behind another interface, so
    // ordinary and dummy AI are requested separately.
    bind.Contract<IBotDummyAiFactory>().To<BotAiFactory<DummyCarBotAI, IBotDummyAiFactory>>();
}

void BotsInstaller::InstallConditions(Binder& bind) const
{
    using namespace Bot::Conditions;
    using namespace Bot::Consumables;
    using AllConditions = BotConsumablesConditionsFromModel;

    // GameData::options is dereferenced when the model is created, and the binding below asks for
    // that at once. This is why the options must be loaded before Install.
    auto conditions = [](Services& services) {
        return New<AllConditions>(*services.Get<BotsCondition::Factory>(),
            services.All<TacticalExpressions::ITacticalExpressionByUnitFactory>(),
            GameData::options->useConsumablesBotsModel);
    };
    // The updater takes GetConditions(), while useEvent takes GetConsumableConditions(), so the
    // model's two sets reach different consumers.
    auto updater = [](Services& services) {
        return services.Make<BotConditionsUpdater>(services.Get<AllConditions>()->GetConditions());
    };
    // SenderConsumablesCoolDown is not bound in this class: InstallData and InstallSandboxProject
    // bind it, so one of them must have run before an event is created.
    auto useEvent = [](Services& services) {
        return New<UseConsumableBotEvent>(services.Get<AllConditions>()->GetConsumableConditions(),
            *services.Get<ISender>("SenderBotConditions"), *services.Get<ISender>("SenderConsumablesCoolDown"));
    };

    bind.Contract<ISender>("SenderBotConditions").To<SenderBase>().PerBinding();
    bind.Contract<BotsCondition::Factory>().To<BotsCondition::Factory>();
    bind.Contract<AllConditions>().FromFunction(conditions).AtOnce();
    if (m_isBattle)
        bind.Contract<BotConditionsUpdater>().FromFunction(updater).AtOnce();
    bind.Contract<IUseConsumableBotEvent>().FromFunction(useEvent).PerConsumer();
}

void BotsInstaller::InstallConsumables(Binder& bind) const
{
    using namespace Bot::Consumables;

    bind.Contract<WeightsOfChoiceConsumables>().FromFunction([](Services& services) {
        return New<WeightsOfChoiceConsumables>(
            *services.Get<IMainData>(), GameData::options->weightsOfChoiceConsumablesBots);
    });
    bind.Contract<BotChooserShell>().To<BotChooserShell>();
    // Copies the installer with [*this], because the function can run after the temporary
    // BotsInstaller made by TDDInstaller is destroyed; a captured pointer would dangle. The checks
    // go from the top, so a battle with IBattleTutorial gets the tutorial chooser even if the list
    // holds {3, 5}.
    bind.Contract<IBotChooserConsumables>().FromFunction([*this](Services& services) -> Ref<Object> {
        if (!m_isBattle || services.Has<IBattleTutorial>())
            return services.Make<BotChooserConsumablesTutor>();
        if (!m_giveBotsConsumables.empty())
            return services.Make<BotChooserConsumablesTest>(m_giveBotsConsumables);
        return services.Make<BotChooserConsumablesByWeights>();
    });
}

void BotsInstaller::InstallAttackTactics(Binder& bind) const
{
    // The tactics may be bound after the checker, because All gathers them only when a consumer
    // gets its checker. A battle binds one here, ForeheadAttack; the sandbox binds three.
    auto checker = [](Services& services) { return New<AttackTacticsChecker>(services.All<IAttackTactic>()); };
    bind.Contract<IAttackTacticsChecker>().FromFunction(checker).PerConsumer();
    bind.Contract<IAttackTacticsChecker>("AttackTacticsCheckerFake").To<AttackTacticsCheckerFake>().PerConsumer();
    if (!m_isBattle)
        bind.Contract<IAttackTactic>().To<AttackFromTheSpot>().PerConsumer();
    bind.Contract<IAttackTactic>().To<ForeheadAttack>().PerConsumer();
    if (!m_isBattle)
        bind.Contract<IAttackTactic>().To<NearbyAttack>().PerConsumer();
}
}
