/*
 * Binds the movement side of the bots: movers, paths, steering, the seekers of points on the
 * navigation mesh and the obstacle checkers with their outline calculators. BotsInstaller::Install
 * calls InstallMover as its last group, and InstallMover ends with the two local helpers. Variants
 * of one interface are told apart by string identifiers, so these must match what the consumers
 * ask for. The scene kind affects only the seekers and the fake mover.
 */
#include "game/wiring/BotsInstaller.h"

#include "game/bots/movement/BotMoverComplex.h"
#include "game/bots/movement/BotMoverFake.h"
#include "game/bots/movement/CalculatorAxes.h"
#include "game/bots/movement/CalculatorPath.h"
#include "game/bots/obstacles/BotCheckerObstaclesAvoidance.h"
#include "game/bots/obstacles/BotCheckerObstaclesDynamic.h"
#include "game/bots/obstacles/BotCheckerOutNavMesh.h"
#include "game/bots/obstacles/GabaritPointsCalculator.h"
#include "game/bots/obstacles/GabaritPointsCalculatorByMove.h"
#include "game/bots/obstacles/ManagerBlockNavMesh.h"
#include "game/bots/obstacles/SeekerPointAvoidance.h"
#include "game/bots/obstacles/SeekerPointOnNavMesh.h"
#include "game/interfaces/bots/IBotSettings.h"

using namespace engine;

namespace KV::DI
{
namespace
{
// All four calculators have an identifier and none is the default, so a consumer must name the
// outline it wants.
void InstallOutlines(Binder& bind)
{
    using namespace Navigation;
    bind.Contract<IGabaritPointsCalculator>("GabaritPointsCalculatorFour").To<GabaritPointsCalculatorFour>();
    bind.Contract<IGabaritPointsCalculator>("GabaritPointsCalculatorSix").To<GabaritPointsCalculatorSix>();
    bind.Contract<IGabaritPointsCalculator>("GabaritPointsCalculatorEight").To<GabaritPointsCalculatorEight>();
    bind.Contract<IGabaritPointsCalculator>("GabaritPointsCalculatorByMove").To<GabaritPointsCalculatorByMove>();
}

void InstallCheckers(Binder& bind)
{
    using namespace Navigation;
    // Builds a function that keeps its own copy of the flag. The parameter is gone once
    // meshChecker returns, so a capture by reference would dangle.
    auto meshChecker = [](bool byOuterObstacle) {
        return [=](Services&) { return New<CheckerOutNavMesh>(byOuterObstacle); };
    };
    bind.Contract<IBotCheckerObstacles>("BotCheckerObstaclesFake").To<BotCheckerObstaclesFake>();
    bind.Contract<IBotCheckerObstacles>("BotCheckerOutNavMesh").To<BotCheckerOutNavMesh>();
    bind.Contract<IBotCheckerObstacles>("BotCheckerObstaclesDynamic").To<BotCheckerObstaclesDynamic>();
    bind.Contract<ICheckerNavMesh>("CheckerOutNavMeshByOuterObstacle").PerBinding(meshChecker(true));
    bind.Contract<ICheckerNavMesh>("CheckerOutNavMeshByObstacle").PerBinding(meshChecker(false));
    // A request without an identifier gets the same flag as CheckerOutNavMeshByObstacle: false.
    bind.Contract<ICheckerNavMesh>().PerBinding(meshChecker(false));
    // The avoidance checker is bound under the interface, as its default, and under its own type,
    // for consumers that need the concrete class.
    bind.Contract<IBotCheckerObstacles>().To<BotCheckerObstaclesAvoidance>();
    bind.Contract<BotCheckerObstaclesAvoidance>().To<BotCheckerObstaclesAvoidance>();
}
}

void BotsInstaller::InstallMover(Binder& bind) const
{
    using namespace Navigation;

    // Needs IBotSettings from InstallBot and ICalculatorPath from below; both are looked up when a
    // PathManager is made, so the order of the bindings doesn't matter.
    auto pathManager = [](Services& services) {
        return New<PathManager>(*services.Get<IBotSettings>(), services.Get<ICalculatorPath>());
    };
    // The outer call fixes the flag and the inner function picks the class: seeker(true) makes
    // SeekerWithoutObstacles(true) in a battle and SeekerByObstacle(true) in the sandbox. It
    // copies m_isBattle instead of capturing this, since it can outlive the installer. Ref<Object>
    // gives both branches one return type.
    auto seeker = [isBattle = m_isBattle](bool byOuterObstacle) {
        return [=](Services& services) -> Ref<Object> {
            if (isBattle)
                return services.Make<SeekerWithoutObstacles>(byOuterObstacle);
            return services.Make<SeekerByObstacle>(byOuterObstacle);
        };
    };

    bind.Contract<IBotMover>().To<BotMoverComplex>().PerConsumer();
    if (m_isBattle)
        bind.Contract<IBotMover>("BotMoverFake").To<BotMoverFake>().PerConsumer();
    bind.Contract<PathManager>().FromFunction(pathManager).PerConsumer();
    bind.Contract<SteeringBehaviors>().To<SteeringBehaviors>();
    bind.Contract<ManagerBlockNavMesh>().To<ManagerBlockNavMesh>();
    bind.Contract<IMoveLogic>().To<LogicModule>().PerConsumer();
    bind.Contract<ICalculatorPath>().To<CalculatorPath>();
    bind.Contract<ICalculatorAxes>().To<CalculatorAxes>();
    bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshByOuterObstacle").PerBinding(seeker(true));
    bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshByObstacle").PerBinding(seeker(false));
    bind.Contract<ISeekerPointOnNavMesh>("SeekerPointOnNavMeshFake").To<SeekerPointOnNavMeshFake>();
    bind.Contract<ISeekerPointAvoidance>().To<SeekerPointAvoidance>();
    InstallOutlines(bind);
    InstallCheckers(bind);
}
}
