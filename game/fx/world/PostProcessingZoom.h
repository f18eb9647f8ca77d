#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/world/PostProcessingQualityChanger.h"
#include "game/interfaces/fx/IPostProcessing.h"

namespace engine
{
class FieldList;
class PostVolume;
}

namespace KV
{
/// Blends its volumes in while the camera zooms, and focuses their depth of field.
class PostProcessingZoom final : public PostProcessingQualityChanger, public virtual IPostProcessingZoom
{
public:
    void SetWeight(float weight) override;
    void SetDofEnabled(bool isEnabled) override;
    void SetDistance(float distance) override;

    void Fields(engine::FieldList& fields) override;

private:
    bool HasDof() const;

    engine::Ref<engine::PostVolume> m_volumeWithDof;
    bool m_isEnabled = false;
};
}
