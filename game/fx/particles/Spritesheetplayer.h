#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
}

namespace KV
{
/// Shows the cells of a sprite sheet in turn, left to right and top to bottom, by the time since the map loaded.
class Spritesheetplayer final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;

private:
    int m_uvTieX = 1;   // columns
    int m_uvTieY = 1;   // rows
    int m_fps = 10;
    bool m_loop = false;
    engine::Ref<engine::DrawnMesh> m_myRenderer;
    int m_lastIndex = -1;
};
}
