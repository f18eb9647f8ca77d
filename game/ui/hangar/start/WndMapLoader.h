#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IMapEntity;

/// Covers the screen with the map's picture, its name and a tip while a battle map loads.
class WndMapLoader final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    bool IsTooEarly(const KELParams& request) const;

    int m_tipsCount = 0;   // texts that begin with "UI_Tip_"
    int m_tipsOnBases = 0;   // the last of them; a Deathmatch has no bases
    engine::Ref<VNController> m_spiner;
    engine::Ref<IMapEntity> m_map;
};
}
