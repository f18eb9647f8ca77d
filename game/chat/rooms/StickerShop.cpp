/*
 * Keeps the sticker kits in step with the server's prices and the player's profile, and requests
 * purchases. Refresh() matches both to the kits by name. Buy() only sends a request, so a kit
 * counts as owned here no sooner than a later Refresh() finds its name in the profile.
 */
#include "game/chat/rooms/StickerShop.h"

#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/IStore.h"

using namespace engine;

namespace KV
{
void StickerShop::Fields(FieldList& fields)
{
    using Kits = std::vector<SmileKit>;
    // The field holds kits by value while m_kits holds references, so both directions copy.
    // Ownership is not among a kit's fields; Refresh() has to set it after loading.
    auto get = [this] {
        Kits kits;
        for (const Ref<SmileKit>& kit : m_kits)
            kits.push_back(*kit);
        return kits;
    };
    auto set = [this](const Kits& kits) {
        m_kits.clear();
        for (const SmileKit& kit : kits)
            m_kits.push_back(New<SmileKit>(kit));
    };
    fields("smileKits", get, set);
}

bool StickerShop::Sells(const std::string& text) const
{
    // Compares the whole text with the icon names, in locked and unowned kits too.
    return std::ranges::any_of(m_kits, [&](const Ref<SmileKit>& kit) { return kit->Has(text); });
}

bool StickerShop::Refresh()
{
    const OrderedMap<std::string, CurrencyValue> prices = Prices();
    const std::vector<std::string>& owned = m_profile->ChatSmileKits();
    for (const Ref<SmileKit>& kit : m_kits)
    {
        const bool isOwned = std::ranges::count(owned, kit->Name()) > 0;
        kit->SetOwned(isOwned);
        // A kit that is owned, or that has no listed price, keeps the price it had.
        if (const CurrencyValue* price = prices.Find(kit->Name()); price && !isOwned)
            kit->SetPrice(*price);
    }
    // Only the numbers of names are compared: going from 2 to 3 returns true, one name replaced by
    // another returns false.
    return std::exchange(m_ownedCount, int(owned.size())) != int(owned.size());
}

OrderedMap<std::string, CurrencyValue> StickerShop::Prices() const
{
    OrderedMap<std::string, CurrencyValue> prices;
    for (const Json& entry : GameData::options->smileKitPrices.Items())
    {
        const std::string name = ExtractOrDefault(entry, "name", "");
        const CurrencyValue price(ExtractOrDefault(entry["price"], "currency", CurrencyType::None),
            ExtractOrDefault(entry["price"], "value", Decimal()));
        // A repeated name is refused, so the first entry with that name sets the price.
        if (name.empty() || !prices.Add(name, price))
            m_logger->Warning("skipped a sticker kit price with the missing or repeated name '{0}'", name);
    }
    return prices;
}

void StickerShop::Buy(int index)
{
    if (index < 0 || index >= int(m_kits.size()))
        return;
    const SmileKit& kit = *m_kits[size_t(index)];
    if (m_store->RequireMoney(*kit.Price()))
        m_store->Event(Message::DataRequest,   // the store's requests lock the screen
            {DataType::Server, DataKey::BuySmileKit,
                OrderedMap<std::string, std::string>{{"productCode", kit.Name()}}});
}

void StickerShop::Clear()
{
    for (const Ref<SmileKit>& kit : m_kits)
        kit->Clear();
}
}
