#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// A sprite set, which NIMBOTools loads into its dictionary.
class VNResourceSprites final : public engine::Component
{
public:
    std::vector<engine::Ref<engine::Sprite>> ResourcesSprites;

    void Fields(engine::FieldList& fields) override;
};
}
