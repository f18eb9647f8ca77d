/*
 * Shows one cell of a sheet at a time by setting the part of the image that is drawn. The cell is
 * worked out from the scene's time in each frame, and the last index is remembered so that the
 * image is touched only when the cell changes.
 */
#include "game/ui/framework/parts/VNSpriteSheetAnimation.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Image.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNSpriteSheetAnimation)

void VNSpriteSheetAnimation::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("image", m_image)("framesX", m_framesX)("framesY", m_framesY);
    fields("framesPerSecond", m_framesPerSecond)("loop", m_loop);
}

void VNSpriteSheetAnimation::StepCreate()
{
    if (!m_image)
        m_image = Here().Get<Image>();
}

void VNSpriteSheetAnimation::ReSize(int framesX, int framesY)
{
    m_framesX = framesX;
    m_framesY = framesY;
    // No cell has the index -1, so the next frame sets the part anew, even if the index stays the
    // same.
    m_lastIndex = -1;
}

void VNSpriteSheetAnimation::Enable(bool enable)
{
    SwitchOn(enable);
    if (!enable && m_image)
        m_image->SetPart({0, 0, 1, 1});
}

void VNSpriteSheetAnimation::StepActivate() { m_lastIndex = -1; }

void VNSpriteSheetAnimation::StepFrame()
{
    // Also keeps the modulo and the divisions below from dividing by 0.
    int frames = m_framesX * m_framesY;
    if (!m_image || frames <= 0)
        return SwitchOn(false);
    int index = int(int64_t(Time().SceneTime() * m_framesPerSecond) % frames);
    if (index == frames - 1 && !m_loop)   // stops without showing the last cell
        return SwitchOn(false);
    if (std::exchange(m_lastIndex, index) == index)
        return;
    Vec2 size{1 / float(m_framesX), 1 / float(m_framesY)};
    // With 5 by 5 cells at 25 per second, 1.5 seconds give index 37 % 25 = 12: column 2, row 2.
    int column = index % m_framesX;
    int row = index / m_framesX;
    m_image->SetPart({size.x * float(column), size.y * float(row), size.x, size.y});
}
}
