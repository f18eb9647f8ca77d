/*
 * Declares the bank's product card and the colours it picks by product type. OnSetup has to come
 * first, because the update and click handlers read the product without checking for null.
 */
#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIBankItem;

/// The colours of a kind of product.
struct DonationTypeColor
{
    engine::Colour frame, background, rays, gradient;

    void Fields(engine::FieldList& fields);
};

/// A product card of the bank.
class ItemDonation final : public VNController
{
public:
    VNController& BuyButton() const { return *m_button; }

    /// The product.
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void Fields(engine::FieldList& fields) override;

private:
    void ShowColours();
    void ShowPicture();
    void ShowBonus();
    void ShowDiscount();
    void SetRibbon(
        const std::string& text, const std::string& value, const std::string& icon, const std::string& background);
    void ShowPrice();
    void ShowLabel();
    void ShowCountdown();

    engine::Ref<VNController> m_button;
    // Active only while the product has details to show; OnSetup decides this anew for each
    // product.
    engine::Ref<VNController> m_btnInfo;
    // The order matters: ShowColours finds an entry by the type's distance from silver.
    std::vector<DonationTypeColor> m_donationTypeColor;   // silver, gold, premium, all others
    engine::Ref<IUIBankItem> m_content;
};
}
