#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// Marks its object on the minimap.
class MinimapItem : public engine::Component
{
public:
    engine::Ref<engine::Sprite> mDisplaySprite;
    engine::Colour mColor;
    bool mStayOnMapBorder = false;
};

/// The mark of the player's own vehicle.
class MRPlayer final : public MinimapItem
{
};
}
