#pragma once

#include "engine/widgets/RectPart.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/interfaces/ui/PriceTag.h"

namespace KV
{
/// Marks a control whose press pays, gives away, deletes, leaves or answers a box. Such a press counts only when the
/// player can have seen what it does: the control has offered the same, for no higher price, for 0.4 s of drawn frames.
/// One on a price must also come 0.4 s after the last one, so a double click buys once, and whoever clicks each half
/// second buys each time. All other presses always count. Nor does a gamepad's focus begin on such a control, unless it
/// leads on, or stay on one that has come to do something else.
///
/// A view gets it with its first PriceTag. Other controls have it in their template, mostly from `styles/answer`, which
/// the buttons of a box extend. One without it takes no money. Where a box asks before anything is paid, the template
/// says `"DeliberatePress": { "asks": true }`, and the focus may begin and stay there.
///
/// To ask whether a control is one of these: `control.Here().Get<DeliberatePress>()`.
class DeliberatePress final : public engine::RectPart, public virtual IKELEventHandler
{
public:
    static constexpr float timeToSee = 0.4f;   // seconds of drawn frames

    /// Whether the player can have seen what a press on this place in a view does.
    static bool Counts(const engine::SceneObject& place);
    /// Takes a press on a view and returns whether it counts. On a price, it must also come long enough after the last:
    /// whoever presses on and on has not looked yet.
    static bool Take(const KELView& view);
    /// Clicks the view for a key or a gamepad, if that counts, and returns whether it does.
    static bool Click(KELView& view);

    bool Asks() const { return m_asks; }

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void StepActivate() override;
    void StepFrame() override;
    void StepDeactivate() override;

private:
    struct Offer
    {
        std::string captions;
        std::string goods;   // which the panel around the control names
        PriceTag::Prices prices;
    };

    static Offer OfferOf(const KELView& view);
    void LookForChange();
    bool IsVisible() const;

    bool m_asks = false;
    Offer m_offer;
    engine::Vec2 m_place;   // of the control's middle on the canvas when it began to offer this
    double m_start = 0;   // when that was, in game time
};
}
