#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/settings/GameSettingsParameter.h"

namespace KV
{
class IOptions;
class ISceneManager;

/// Shows its object for some values of the quality level or of an option. In a battle an unwanted one is destroyed.
class ActivatorByQuality final : public SubscriberComponent<>
{
public:
    void Check(int quality);

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    std::vector<int> m_availableQualities{0, 1};
    GameSettingsParameter m_parameter = GameSettingsParameter::None;   // counts for later changes only
    engine::Injected<IOptions> m_options;
    engine::Injected<ISceneManager> m_sceneManager;
};
}
