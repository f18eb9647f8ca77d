#pragma once

#include "engine/program/Program.h"
#include "game/interfaces/ui/IUIItemIndicatorMap.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IIndicator;

/// The base of minimap markers, capture bars and team icons: each shows one indicator.
class ItemIndicatorMap : public VNController, public virtual IUIItemIndicatorMap
{
public:
    engine::Ref<IIndicator> Indicator() const override { return m_indicator; }
    void SetIndicator(engine::Ref<IIndicator> indicator) override { m_indicator = indicator; }
    float ProgressBar() const override { return m_progressBar; }
    void SetProgressBar(float progress) override { m_progressBar = progress; }
    void Fields(engine::FieldList& fields) override;
    using VNController::Setup;
    void Setup(KELParams& param) override { VNController::Setup(param); }
    void Destroy() override;
    void UpdateItemPosition() override;

private:
    engine::Ref<IIndicator> m_indicator;
    float m_progressBar = 0;
    std::string m_patchSprites;   // folder of the sprites; they are looked up by name alone
};
}
