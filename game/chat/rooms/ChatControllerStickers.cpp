/*
 * Keeps the sticker kits in step with the profile and the price options, and sells them.
 * RefreshSmileKits rewrites each kit's status and price, and BuySmileKit then relies on that price
 * to choose between a purchase request and the shortage notice. m_kits and m_smileKits run in
 * parallel: index i must mean the same kit in both.
 */
#include "game/chat/rooms/ChatControllerCommon.h"

#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/IStore.h"

using namespace engine;

namespace KV
{
void ChatControllerCommon::RefreshSmileKits()
{
    OrderedMap<std::string, CurrencyValue> prices;
    for (const Json& entry : GameData::options->smileKitPrices.Items())
    {
        const std::string name = ExtractOrDefault(entry, "name", "");
        const CurrencyValue price(ExtractOrDefault(entry["price"], "currency", CurrencyType::None),
            ExtractOrDefault(entry["price"], "value", Decimal()));
        // An empty name is caught before Add, so it never becomes a key.
        if (name.empty() || !prices.Add(name, price))
            m_logger->Warning(this, "skipped a sticker kit price with the missing or repeated name '{0}'", name);
    }

    const std::vector<std::string>& owned = m_profile->ChatSmileKits();
    for (size_t i = 0; i < m_kits.size(); ++i)
    {
        SmileKit& kit = *m_kits[i];
        const bool isOwned = std::ranges::count(owned, kit.Name()) > 0;
        kit.SetStatus(isOwned ? Status::Bought : m_smileKits[i].Status());   // another account may own fewer
        // A kit without a listed price keeps the one it had.
        if (const CurrencyValue* price = prices.Find(kit.Name()); price && !isOwned)
            kit.SetPrice(*price);
    }
    // Stores the new count while comparing: going from 2 owned kits to 3 sends the event, staying
    // at 3 doesn't.
    if (std::exchange(m_countEnableSmile, int(owned.size())) != int(owned.size()))
        Event(Message::BuySmileKitChanged);
}

bool ChatControllerCommon::IsSticker(const std::string& text) const
{
    // Looks through all configured kits, owned or not.
    return std::ranges::any_of(m_smileKits, [&](const SmileKit& kit) { return kit.Has(text); });
}

/// Ownership arrives with the profile's next update.
void ChatControllerCommon::BuySmileKit(int index)
{
    if (index < 0 || index >= int(m_kits.size()))
        return;
    const SmileKit& kit = *m_kits[size_t(index)];
    Ref<CurrencyValue> price = kit.Price();
    Currency& balance = m_profile->Balance();
    if (balance.HasEnough(*price))
        return m_store->Event(   // whose requests lock the screen
            Message::DataRequest, {DataType::Server, DataKey::BuySmileKit, Texts{{"productCode", kit.Name()}}});
    // Passes on only the shortfall: a price of 100 with a balance of 30 gives 70.
    m_store->NotEnoughMoney(New<CurrencyValue>(price->Type(), price->Amount() - balance.Item(price->Type()).Amount()));
}
}
