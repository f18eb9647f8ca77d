#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ISceneManager;

/// Shown while the matchmaker looks for a battle: the time so far, the expected wait and the players who wait too.
class WndMatchmaker final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void ShowMaps();
    void ShowTime();
    void UpdateClasses(const engine::OrderedMap<UnitClass, int>& waiting);

    engine::Ref<VNController> m_mapsParent;
    engine::Ref<KELController> m_item;   // the counter
    std::map<UnitClass, engine::Ref<KELController>> m_classItems;   // only Light has one: the counter
    int m_time = 0;   // seconds since the matchmaker's first update
    int m_estimatedTime = 0;
    engine::Injected<ISceneManager> m_sceneManager;
};
}
