#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIFullScreenSale;

/// Announces one offer over the whole screen, with its price and a countdown.
class WndFullScreenSale final : public VNController
{
public:
    /// The offer.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void Fields(engine::FieldList& fields) override;

private:
    void ShowPrices();

    engine::Ref<VNController> m_buttonBuy;
    engine::Ref<IUIFullScreenSale> m_content;
};
}
