#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
/// Looks straight ahead twice a second and activates the showcase that it sees. It exists in the tutorial battle only.
class TutorWOWCaster final : public engine::Component
{
public:
    void Cast();

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    engine::LayerMask m_mask;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
