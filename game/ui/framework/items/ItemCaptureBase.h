#pragma once

#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Image;
}

namespace KV::UI
{
/// A bar that shows the capture progress of a base.
class ItemCaptureBase final : public ItemUI
{
public:
    void Fill(float share);
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Image> m_image;
};
}
