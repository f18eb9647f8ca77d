#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The start-up window. It shows the download's progress, then a prompt to press any key. The prompt waits for three
/// conditions, in any order: the bundles, the version check and the hangar's data.
class WndLoader final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewMouseDown(const KELViewEventArgs& e) override;
    void StepFrame() override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void Count(bool& condition);
    void ShowProgress(const KELParams& param);
    void EnableInput();
    void AnyKey();

    engine::Ref<VNController> m_child;   // the prompt
    bool m_preloaded = false;
    bool m_versionMatches = false;
    bool m_dataInited = false;
    int m_loaded = 0;   // how many of these three hold
    bool m_loaderShown = false;
    bool m_ready = false;   // the prompt shows
    bool m_done = false;   // it was answered
};
}
