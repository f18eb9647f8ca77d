#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/ground/TrackRing.h"

namespace engine
{
class Mesh;
}

namespace KV
{
class IOptions;

/// The tyre tracks of all vehicles of a battle, as the one mesh of its object. The lowest quality has none.
class Skidmarks final : public SubscriberComponent<>
{
public:
    static constexpr int DEFAULT_SKIDMARK_ID = MarkSection::None;

    /// Returns the strip's new last index. A strip grows by one section at the update rate; in between its last
    /// section follows the wheel.
    int AddSkidMark(engine::Vec3 position, engine::Vec3 normal, float intensity, int lastIndex);
    const MarkSection& GetSkidMark(int slot) const { return m_ring.Slot(slot); }
    void UpdateMesh();

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepPhysics() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void InitQuality();

    int m_maxMarks = 512;
    float m_markWidth = 0.225f;   // metres
    float m_updateRate = 0.1f;   // seconds from one section to the next
    float m_maxHeight = 10;   // metres of track for one length of the texture

    TrackRing m_ring;
    engine::Ref<engine::Mesh> m_mesh;
    bool m_active = false;
    bool m_newTrackFlag = true;
    bool m_updateMeshFlag = true;
    float m_updateTime = 0;
    engine::Injected<IOptions> m_options;
};
}
