#pragma once

#include "engine/scene/Component.h"
#include "game/ads/networks/AdNetwork.h"

namespace KV
{
class TipCard;

/// The game's own video network: in place of a video it shows a card with a tip, marked as a placeholder.
class TipCardNetwork final : public engine::Component, public virtual AdNetwork
{
public:
    void Connect(const Settings&) override { m_isConnected = true; }
    bool IsConnected() const override { return m_isConnected; }
    bool IsReady(const std::string&) const override { return !m_card; }
    void Show(const std::string& placement) override;

private:
    bool m_isConnected = false;
    engine::Ref<TipCard> m_card;
};
}
