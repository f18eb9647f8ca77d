#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Image;
}

namespace KV
{
/// Plays the cells of a sprite sheet, row by row from the upper left corner. It follows the scene's clock, so all
/// instances of a sheet are in step.
class VNSpriteSheetAnimation final : public engine::Component
{
public:
    void ReSize(int framesX, int framesY);
    /// Starts or stops the animation. Stopped this way, the image shows the whole sheet again.
    void Enable(bool enable);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepActivate() override;
    void StepFrame() override;

private:
    engine::Ref<engine::Image> m_image;
    int m_framesX = 5;
    int m_framesY = 5;
    int m_framesPerSecond = 25;
    bool m_loop = true;
    int m_lastIndex = -1;
};
}
