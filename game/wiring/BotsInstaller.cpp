#include "game/wiring/BotsInstaller.h"

#include "engine/inject/Binder.h"
#include "game/core/bus/SenderBase.h"

using namespace engine;

// A row that waits for its class stands behind //. The tables of the game options are read by those who need them.

namespace KV::DI
{
namespace
{
/// Whoever asks for all expressions gets them in this order.
void InstallExpressions(Binder& bind)
{
    // bind.Contract<DataExpressions>().To<DataExpressions>();
    // using Factory = ITacticalExpressionByUnitFactory;
    // bind.Contract<Factory>().To<TypeTankOfGoalExpression::Factory>();
    // bind.Contract<Factory>().To<NumberAttackingGoalExpression::Factory>();
    // bind.Contract<Factory>().To<NumberAttackingExpression::Factory>();
    // bind.Contract<Factory>().To<IsRadiusCleanExpression::Factory>();
    // bind.Contract<Factory>().To<HPGoalExpression::Factory>();
    // bind.Contract<Factory>().To<HPExpression::Factory>();
    // bind.Contract<Factory>().To<GoalAimingOnAllyExpression::Factory>();
    // bind.Contract<Factory>().To<DistanceToGoalExpression::Factory>();
    // bind.Contract<Factory>().To<DetectedExpression::Factory>();
    // bind.Contract<Factory>().To<DebuffExpression::Factory>();
    // bind.Contract<Factory>().To<BurningExpression::Factory>();
    // bind.Contract<Factory>().To<AimedExpression::Factory>();
}

void InstallPopulation(Binder& bind)
{
    // bind.Contract<ITargetManager>().To<TargetManager>();
    // bind.Contract<IDispatcherStartPoints>().To<DispatcherStartPoints>();
    // bind.Contract<IBotChooserUnit>().To<BotChooserUnitByClass>();
    // bind.Contract<IBotAiFactory>().To<CarBotAI::Factory>();
    // bind.Contract<IBotDummyAiFactory>().To<DummyCarBotAI::Factory>();
    // bind.Contract<ItemsOfBotsInRoom>().To<ItemsOfBotsInRoom>();
}

void InstallConsumables(Binder& bind, const std::vector<int>& giveBotsConsumables)
{
    bind.Contract<ISender>("SenderBotConditions").To<SenderBase>();
    // bind.Contract<BotConsumablesConditionsFromModel>().To<BotConsumablesConditionsFromModel>().AtOnce();
    // bind.Contract<WeightsOfChoiceConsumables>().To<WeightsOfChoiceConsumables>();
    // bind.Contract<BotChooserShell>().To<BotChooserShell>();
    // if (bind.Has<IBattleTutorial>())
    //     bind.Contract<IBotChooserConsumables>().To<BotChooserConsumablesTutor>();
    // else if (!giveBotsConsumables.empty())
    //     bind.Contract<IBotChooserConsumables>().FromFunction([=](Services& services)
    //         { return services.Make<BotChooserConsumablesTest>(giveBotsConsumables); });
    // else
    //     bind.Contract<IBotChooserConsumables>().To<BotChooserConsumablesByWeights>();
    // bind.Contract<BotConditionsUpdater>().To<BotConditionsUpdater>().AtOnce();
    // bind.Contract<IUseConsumableBotEvent>().To<UseConsumableBotEvent>().PerConsumer();
}

void InstallAttackTactics(Binder& bind)
{
    // bind.Contract<IAttackTacticsChecker>().To<AttackTacticsChecker>().PerConsumer();
    // bind.Contract<IAttackTacticsChecker>("AttackTacticsCheckerFake").To<AttackTacticsCheckerFake>().PerConsumer();
    // bind.Contract<IAttackTactic>().To<ForeheadAttack>().PerConsumer();
}

void InstallMover(Binder& bind)
{
    // bind.Contract<IBotMover>().To<BotMoverComplex>().PerConsumer();
    // bind.Contract<IBotMover>("BotMoverFake").To<BotMoverFake>().PerConsumer();
    // bind.Contract<PathManager>().To<PathManager>().PerConsumer();
    // bind.Contract<SteeringBehaviors>().To<SteeringBehaviors>();
    // bind.Contract<ManagerBlockNavMesh>().To<ManagerBlockNavMesh>();
    // bind.Contract<ILogicMoveModule<StatusMove, ActionsOfMovement>>().To<LogicModule>().PerConsumer();
    // bind.Contract<ICalculatorPath>().To<CalculatorPath>();
    // bind.Contract<ICalculatorAxes>().To<CalculatorAxes>();
    // auto seeker = [](bool byOuterObstacle)
    // { return [=](Services& services) { return services.Make<SeekerWithoutObstacles>(byOuterObstacle); }; };
    // bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshByOuterObstacle").PerBinding(seeker(true));
    // bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshByObstacle").PerBinding(seeker(false));
    // bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshFake").To<SeekerPointOnNavMeshFake>().PerBinding();
    // bind.Contract<ISeekerPointAvoidance>().To<SeekerPointAvoidance>();
}

void InstallCheckers(Binder& bind)
{
    // bind.Contract<IBotCheckerObstacles>("BotCheckerObstaclesFake").To<BotCheckerObstaclesFake>();
    // bind.Contract<IBotCheckerObstacles>("BotCheckerOutNavMesh").To<BotCheckerOutNavMesh>();
    // bind.Contract<IBotCheckerObstacles>("BotCheckerObstaclesDynamic").To<BotCheckerObstaclesDynamic>();
    // auto checker = [](bool byOuterObstacle)
    // { return [=](Services& services) { return services.Make<CheckerOutNavMesh>(byOuterObstacle); }; };
    // bind.Contract<ICheckerNavMesh>("CheckerOutNavMeshByOuterObstacle").PerBinding(checker(true));
    // bind.Contract<ICheckerNavMesh>("CheckerOutNavMeshByObstacle").PerBinding(checker(false));
    // bind.Contract<ICheckerNavMesh>().PerBinding(checker(false));
    // bind.Contract<BotCheckerObstaclesAvoidance>().To<BotCheckerObstaclesAvoidance>();
}
}

void InstallBots(Binder& bind, const std::vector<int>& giveBotsConsumables)
{
    InstallExpressions(bind);
    InstallPopulation(bind);
    InstallConsumables(bind, giveBotsConsumables);
    InstallAttackTactics(bind);
    InstallMover(bind);
    InstallCheckers(bind);
}
}
