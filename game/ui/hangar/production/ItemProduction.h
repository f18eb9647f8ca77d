#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class Productions;

/// A card of the map: one production, with a button that shows its phase and counts the waiting time down.
class ItemProduction final : public VNController
{
public:
    /// The production, and the seconds before the card opens.
    void OnSetup(KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void ShowMine();
    void ShowBonus();
    void ShowExchange();
    void ShowPhase();
    std::string PriceWords() const;

    engine::Ref<VNController> m_btnAction;
    engine::Ref<Productions> m_productData;
};
}
