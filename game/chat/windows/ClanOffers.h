#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClanMember;

/// A strip above the clan's room, in which those who lead the clan answer the requests to join, one after the other.
class ClanOffers final : public VNController
{
public:
    using Offers = std::vector<engine::Ref<IUIClanMember>>;

    /// Takes over the open requests, which each poll repeats. The shown one stays, unless somebody has answered it.
    void Follow(const Offers& open);
    bool IsEmpty() const { return m_offers.empty(); }
    engine::Action<>& OnToggled() { return m_onToggled; }   // the first request has come, or the last is answered

    void Fields(engine::FieldList& fields) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;

    void Take(const Offers& open);
    void Answer(bool accepted);
    void Refresh(bool wasEmpty);
    void ShowOffer(int at);

    std::vector<engine::Ref<VNController>> m_arrows;   // open while there are several requests
    Offers m_offers;
    int m_current = 0;
    engine::Action<> m_onToggled;
};
}
