#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/chat/rooms/SmileKit.h"

namespace KV
{
class ILogger;
class IProfile;
class IStore;

/// The sticker kits of the template, with the server's prices. The player owns those that his profile names.
class StickerShop
{
public:
    std::vector<engine::Ref<IUISmileKit>> Kits() const { return {m_kits.begin(), m_kits.end()}; }
    /// Returns whether a chat line that consists of this text shows a sticker.
    bool Sells(const std::string& text) const;

    /// Takes over prices and ownership. Returns whether the player owns more or fewer kits than before.
    bool Refresh();
    /// Offers the bank when the player can't afford it. Ownership arrives with the profile's next update.
    void Buy(int index);
    void Clear();

    void Fields(engine::FieldList& fields);

private:
    engine::OrderedMap<std::string, CurrencyValue> Prices() const;   // by the kit's name

    std::vector<engine::Ref<SmileKit>> m_kits;
    int m_ownedCount = 0;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IStore> m_store;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
