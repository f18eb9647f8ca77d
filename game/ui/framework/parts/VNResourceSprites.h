#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// Sprites that the interface knows by their names together.
class VNResourceSprites final : public engine::Component
{
public:
    std::vector<engine::Ref<engine::Sprite>> ResourcesSprites;

    void Fields(engine::FieldList& fields) override;
};
}
