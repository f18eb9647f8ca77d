/*
 * Gives the rest of the game static access to one map's particle settings. The component registers
 * itself when it is created and Instance() reads that registration, so callers must come after
 * StepCreate and be ready for an empty reference.
 */
#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
class ParticleSystemWrapper;

/// The particle settings of a map.
class MapParticles final : public engine::Component
{
public:
    static engine::Ref<MapParticles> Instance() { return *m_instance; }

    engine::Ref<engine::Template> GroundDust() const { return m_groundDust; }   // one puff
    engine::Colour CloudsColor() const { return m_cloudsColor; }
    engine::Ref<ParticleSystemWrapper> WaterTrail() const { return m_waterTrail; }
    // A reference to the member itself, so it must not outlive the component.
    const std::vector<engine::Ref<engine::SceneObject>>& CameraParticles() const { return m_cameraParticles; }

    void Fields(engine::FieldList& fields) override;
    // A component created later replaces the earlier one.
    void StepCreate() override { m_instance = engine::Ref<MapParticles>(*this); }

private:
    static inline engine::Global<engine::Ref<MapParticles>> m_instance;   // reads none once the map is gone

    engine::Ref<engine::Template> m_groundDust;
    engine::Colour m_cloudsColor;
    engine::Ref<ParticleSystemWrapper> m_waterTrail;
    std::vector<engine::Ref<engine::SceneObject>> m_cameraParticles;
};
}
