/*
 * Puts measuring versions of the bots' AI and path calculator into the services. Both do their
 * work through the real classes, and both reach the shared MeasuredBots object by injection: the
 * AI reads the kinds from it, the calculator counts into its figures.
 */
#include "game/devtools/trials/MeasuredBots.h"

#include "engine/navigation/ThinkingScope.h"
#include "engine/scene/inject/Binder.h"
#include "game/bots/ai/BotAiFactory.h"
#include "game/bots/ai/CarBotAI.h"
#include "game/bots/movement/CalculatorPath.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Trials
{
namespace
{
class MeasuredBotAI final : public CarBotAI
{
public:
    using CarBotAI::CarBotAI;

    void Init(BotBehaviours kind) override
    {
        // Without kinds by team, the bot keeps the kind it was created with. Team 0 takes the
        // first entry, any other the second.
        CarBotAI::Init(m_bots->Kinds ? (*m_bots->Kinds)[m_unit->Team() != 0] : kind);
    }
    void Update() override
    {
        // Has to live until Update returns, since the scope measures its own lifetime.
        ThinkingScope thinking("driving and firing");
        CarBotAI::Update();
    }

private:
    Injected<MeasuredBots> m_bots;
};

class CountingCalculatorPath final : public Object, public virtual Navigation::ICalculatorPath
{
public:
    std::vector<Vec3> Calculate(const Navigation::IBotMovable& unit, Vec3 target) override
    {
        return Counted(m_real->Calculate(unit, target));
    }
    std::vector<Vec3> Calculate(const Navigation::IBotMovable& unit, Vec3 fromPoint, Vec3 target) override
    {
        return Counted(m_real->Calculate(unit, fromPoint, target));
    }

private:
    std::vector<Vec3> Counted(std::vector<Vec3> corners)
    {
        ++m_bots->Figures.pathQueries;
        // A path needs a start and an end, so fewer than two corners count as a failure. The
        // caller gets the corners unchanged.
        m_bots->Figures.failedPathQueries += corners.size() < 2;
        return corners;
    }

    Injected<Navigation::CalculatorPath> m_real;
    Injected<MeasuredBots> m_bots;
};
}

void MeasuredBots::Install(Services& services)
{
    services.Unbind<IBotAiFactory>();
    services.Unbind<Navigation::ICalculatorPath>();
    Binder bind = services.Bind();
    bind.Contract<MeasuredBots>().FromInstance(*this);
    bind.Contract<IBotAiFactory>().To<BotAiFactory<MeasuredBotAI>>();
    // The real calculator is bound under its own class, because the counting one now answers for
    // the interface and would otherwise have no way to reach it.
    bind.Contract<Navigation::CalculatorPath>().To<Navigation::CalculatorPath>();
    bind.Contract<Navigation::ICalculatorPath>().To<CountingCalculatorPath>();
}
}
