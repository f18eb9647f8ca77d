#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IMapEntity;

/// A battle map in the matchmaking window of a development build.
class ItemMap final : public VNController
{
public:
    engine::Ref<IMapEntity> Map() const { return m_map; }

    void OnSetup(KELParams& param) override;

private:
    engine::Ref<IMapEntity> m_map;
};
}
