/*
 * Moves the track textures in each frame by an amount made of the vehicle's forward speed and its
 * turning. The vehicle is looked up once at the start; without one nothing moves.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
/// Scrolls the textures of a vehicle's two tracks with its motion.
class CaterpillarMotion final : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("moveGain", m_moveGain)("rotationFactor", m_rotationFactor)("perpendicular", m_perpendicular);
        fields("caterpillarLeft", m_left.mesh)("caterpillarRight", m_right.mesh);
    }

    void StepStart() override { m_unit = Here().GetAbove<IUnitBehaviour>(); }

    void StepFrame() override
    {
        if (!m_unit)
            return;
        // Only motion along the vehicle's forward direction counts, so sliding sideways does not
        // move the tracks. At 10 forwards drive is -0.15; a turn rate of 0.5 adds 0.09, so the
        // left track gets -0.06 and the right -0.24.
        const float drive = m_moveGain * Dot(m_unit->Velocity(), m_unit->Transform()->Forward());
        const float turn = m_rotationFactor * m_unit->LocalAngularVelocity().y;
        Scroll(m_left, drive + turn);
        Scroll(m_right, drive - turn);
    }

private:
    struct Track
    {
        Ref<DrawnMesh> mesh;
        float offset = 0;
    };

    void Scroll(Track& track, float speed) const
    {
        // Speed is in texture lengths a second, and the offset adds up over frames of any length.
        track.offset += speed * Time().FrameTime();
        if (track.mesh)
            track.mesh->OwnMaterial().SetTextureOffset(
                "_MainTex", m_perpendicular ? Vec2{track.offset, 0} : Vec2{0, track.offset});
    }

    float m_moveGain = -0.015f;
    float m_rotationFactor = 0.18f;
    bool m_perpendicular = false;   // the texture runs along its x axis
    Track m_left, m_right;
    Ref<IUnitBehaviour> m_unit;
};

ENGINE_CLASS(CaterpillarMotion)
}
