#pragma once

#include "engine/scene/inject/Services.h"
#include "game/bots/ai/BotAI.h"
#include "game/interfaces/bots/IBotAiFactory.h"
#include "game/interfaces/bots/IBotDummyAiFactory.h"

namespace KV
{
/// Makes one class of bot AI, with its collaborators from the scene's services.
template<class AI, class Contract = IBotAiFactory>
class BotAiFactory final : public engine::Object, public virtual Contract
{
public:
    engine::Ref<IBotAI> Create(IUnitBehaviour& vehicle) override
    {
        engine::Ref<BotAI> ai = m_services->Make<AI>(vehicle);
        ai->Setup();
        return ai;
    }

private:
    engine::Injected<engine::Services> m_services;
};
}
