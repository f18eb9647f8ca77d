#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Hides the objects that are meant for another Android store.
class AndroidMarket final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_amazonObjects;
};
}
