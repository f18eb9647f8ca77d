#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/IPointerTarget.h"

namespace KV
{
/// A button that switches full screen. It acts on the press, since a browser allows the switch only then.
class WEBGLButton final : public engine::Component, public virtual engine::IPointerTarget
{
public:
    void PointerPressed(engine::Vec2 position) override;
};
}
