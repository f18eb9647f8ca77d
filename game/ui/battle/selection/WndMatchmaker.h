#pragma once

#include "engine/base/objects/Injected.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ISceneManager;

/// Shown while the matchmaker looks for a battle, with the time so far.
class WndMatchmaker final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void ShowMaps();
    void ShowTime();

    engine::Ref<VNController> m_mapsParent;
    int m_time = 0;   // seconds
    engine::Injected<ISceneManager> m_sceneManager;
};
}
