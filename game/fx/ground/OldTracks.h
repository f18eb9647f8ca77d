#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class TrackRing;

/// Tracks that cars left on a map long ago, as the mesh of its object. Without a window nothing is made.
class OldTracks final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    void AddTrack(TrackRing& ring, uint32_t seed) const;

    int m_count = 30;
    float m_length = 50;   // of the longest, in metres
    float m_reach = 65;   // from the map's middle, within which they begin
    int m_seed = 1;
};
}
