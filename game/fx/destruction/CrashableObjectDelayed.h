#pragma once

#include "game/core/bus/SubscriberComponent.h"

namespace KV
{
/// Swaps further objects a little after the first crash of the replaced object on its own scene object.
class CrashableObjectDelayed final : public SubscriberComponent<>
{
public:
    /// Each object is also taken out of its parent, which the crash may have hidden.
    static void TurnObjList(const std::vector<engine::Ref<engine::SceneObject>>& objs, bool stat);

    std::string Description() const override;
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    float m_delay = 1;   // seconds
    bool m_instantlyAppearDisableObjects = false;   // the objects to enable don't wait
    std::vector<engine::Ref<engine::SceneObject>> m_disableObjects;
    std::vector<engine::Ref<engine::SceneObject>> m_enableObjects;
    bool m_hasActed = false;
};
}
