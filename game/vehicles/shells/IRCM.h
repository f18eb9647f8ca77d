#pragma once

#include "game/vehicles/shells/Shell.h"

namespace KV
{
/// A decoy against missiles. It drops until it touches the ground and damages nothing.
class IRCM final : public Shell
{
public:
    void Activate(const IUnitBehaviour& owner, Shot shot) override;

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    static constexpr float GROUND_CHECK_RAY_LENGTH = 0.5f;

    float m_accelerationRatio = 0.25f;
    float m_currentSpeed = 0;
};
}
