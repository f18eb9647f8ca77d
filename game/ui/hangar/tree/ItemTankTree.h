#pragma once

#include "engine/base/maths/Decimal.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
class Sprite;
}

namespace KV
{
class IUIUnit;
enum class CurrencyType : int;

/// A vehicle's card in the research tree: picture, state, sale, and the player's progress towards its price.
class ItemTankTree final : public VNController
{
public:
    engine::Ref<IUIUnit> Content() const { return m_content; }
    engine::Action<ItemTankTree&, bool>& OnEyeToggled() { return m_onEyeToggled; }

    engine::Vec2 pos;   // the middle of its left edge, in the tree
    std::vector<engine::Ref<engine::Image>> wires;   // that lead from it to the vehicles which it unlocks

    /// The vehicle, and whether the card stands in a message box. Acts at once.
    using VNController::Setup;
    void Setup(KELParams& param) override;
    void UpdateUI(bool messageBox = false);
    void Clear();
    /// The share of the amount that the player's balance covers.
    float SetProgressBar(CurrencyType currency, const engine::Decimal& amount) const;

    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    struct Palette
    {
        engine::Colour label, frame, up, down;
    };

    void ShowColours();
    void ShowMarkers(bool messageBox);
    void ShowNextStep();
    engine::Decimal BalanceIn(CurrencyType currency) const;

    engine::Ref<IUIUnit> m_content;
    engine::Ref<VNController> m_eye;   // unused, as the next
    engine::Ref<engine::Sprite> m_tmpSprite;
    Palette m_normal;
    Palette m_premium;
    engine::Action<ItemTankTree&, bool> m_onEyeToggled;
};
}
