#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Graphic;
class Image;
class LayoutRect;
class OpacityGroup;
class Text;
}

namespace KV
{
/// The target of an animation: a whole view, or one of its images or texts.
class IKELTweenable
{
public:
    virtual ~IKELTweenable() = default;

    virtual engine::Ref<engine::Image> Image() const = 0;
    virtual engine::Ref<engine::Text> Text() const = 0;
    virtual engine::Ref<engine::Graphic> Graphic() const = 0;   // none for a whole view
    virtual engine::Ref<engine::LayoutRect> Rect() const = 0;
    virtual engine::Ref<engine::OpacityGroup> Group() const = 0;   // the whole view's group, if it has one
    virtual bool IsText() const = 0;
    virtual bool IsGraphic() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string DebugName() const = 0;
};
}
