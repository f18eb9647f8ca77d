/*
 * Animates a sprite sheet by moving the texture window of the object's own material. StepStart
 * finds the mesh and switches the component off if it cannot work, so StepFrame may divide by the
 * cell counts and use the renderer untested.
 */
#include "game/fx/particles/Spritesheetplayer.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Spritesheetplayer)

void Spritesheetplayer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_uvTieX", m_uvTieX)("_uvTieY", m_uvTieY)("_fps", m_fps)("Loop", m_loop);
}

void Spritesheetplayer::StepStart()
{
    m_myRenderer = Here().Get<DrawnMesh>();
    bool hasCells = m_uvTieX > 0 && m_uvTieY > 0;
    if (!hasCells)
        Log::Error("Spritesheetplayer needs at least one column and one row", this);
    SwitchOn(m_myRenderer && hasCells);
}

void Spritesheetplayer::StepFrame()
{
    const int64_t cells = int64_t(m_uvTieX) * m_uvTieY;
    // On a sheet of 4 by 2 at 10 fps, 1.35 seconds give frame 13 and cell 5.
    const int index = int(Cut(Time().SceneTime() * m_fps) % cells);
    if (index == cells - 1 && !m_loop)
        return SwitchOn(false);
    // The material is written only when the cell changes.
    if (std::exchange(m_lastIndex, index) == index)
        return;

    Vec2 size{1 / float(m_uvTieX), 1 / float(m_uvTieY)};
    Material& material = m_myRenderer->OwnMaterial();
    // Texture height counts from the bottom, hence the subtraction. Cell 5 of 4 by 2 gets the
    // offset 0.25, 0.
    material.SetTextureOffset("_MainTex", {float(index % m_uvTieX) * size.x, 1 - float(index / m_uvTieX + 1) * size.y});
    material.SetTextureScale("_MainTex", size);
}
}
