#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class BotController;

/// A debugging aid: lists the bots that exist at its start step, with the vehicles that each has used.
class BotChooserUnitVisualTest final : public engine::Component
{
public:
    struct ChoosedUnitsOfBot
    {
        int ID = 0;
        std::string Name;
        int CountRespawnes = 0;
        engine::Ref<BotController> bot;

        const std::vector<int>& UsedUnits() const;
    };

    const std::vector<ChoosedUnitsOfBot>& Bots() const { return m_bots; }
    void StepStart() override;

private:
    std::vector<ChoosedUnitsOfBot> m_bots;
};
}
