#pragma once

#include "engine/scene/Component.h"
#include "game/fx/particles/EffectPositioner.h"

namespace KV
{
/// Effects that the events of a clip play by their number.
class EffectsForCallingFromAnimation final : public engine::Component
{
public:
    struct PositionerAndSettings
    {
        EffectPositioner Positioner;
        bool SetParent = false;

        void Fields(engine::FieldList& fields);
    };

    void Call(int index);

    void Fields(engine::FieldList& fields) override;

private:
    std::vector<PositionerAndSettings> m_effects;
};
}
