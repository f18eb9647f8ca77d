#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIRankUp;

/// Announces a new level and its award, which the profile claims when the window closes.
class WndRankUp final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Take = 0,
        AllRanks = 1,
    };

    engine::Ref<VNController> m_top;
    engine::Ref<engine::SceneObject> m_grid;   // holds the rewards
    engine::Ref<IUIRankUp> m_content;
};
}
