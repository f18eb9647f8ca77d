/*
 * Sells the bank's products in two ways: BuyProduct takes the price from the player's own balance,
 * and CheckPayment accepts a store receipt. Both try the special offer before the catalogue, share
 * Credit for the product's content, and then let a special offer deliver its own part. The
 * payments table decides whether a receipt is still to be credited.
 */
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Offers.h"
#include "server/players/Productions.h"
#include "server/players/SpecialOffer.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::DataKey;

namespace server
{

namespace
{

constexpr size_t LongestReceipt = 4096;

// Returns a static empty value if no active product has this id, so the reference outlives the
// call. BuyProduct tells the two apart with IsObject.
const Json& FindProduct(const Books& books, const std::string& id)
{
    static const Json none;
    for (const Json& product : books.Content.Options["DonateCatalog"].Items())
        if (product["id"].Text() == id && product["isActive"].Bool())
            return product;
    return none;
}

// Takes no payment and doesn't notice repetition, so the caller must settle both first.
void Credit(const Books& books, Player& player, const Json& product)
{
    const Offers offers(books, player);
    if (const int64_t premium = offers.PremiumSeconds(product); premium > 0)
        player.AddPremium(premium, books.Now);
    for (const Amount& amount : offers.ContentOf(product))
        player.Earn(amount);
}

/// Premium time, money, and a special offer that isn't sold for cash.
void BuyProduct(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    const std::string& id = exchange.Text("productCode");
    const SpecialOffer special(books);
    const bool isSpecial = special.IsOpenTo(player, id);
    const Json& product = isSpecial ? special.Product(id) : FindProduct(books, id);
    // Refuses unknown and inactive ids, and goods for cash, which are left to CheckPayment.
    Require(product.IsObject() && !product["forCash"].Bool());
    // Paying comes before crediting, so the price is drawn from the balance without the product's
    // own money.
    player.Pay(isSpecial ? special.Price() : Amount(product["price"]));
    Credit(books, player, product);
    if (isSpecial)
        special.Deliver(player);
}

/// Returns the payment id of a test store receipt, the only supported kind. Empty for any other receipt.
std::string TestPayment(const std::string& receipt)
{
    std::optional<Json> document = Json::Parse(receipt);
    return document && (*document)["Store"].Text() == "Test" ? (*document)["TransactionID"].Text() : "";
}

/// Idempotent, since the client retries until it gets an answer: a receipt is credited once and approved each time.
void CheckPayment(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    const std::string& id = exchange.Text("itemId");
    const SpecialOffer special(books);
    // Asks only whether the id is that of the special offer, not whether the offer is open to the
    // player as BuyProduct does.
    const bool isSpecial = special.Product(id).IsObject();
    const Json& product = isSpecial ? special.Product(id) : FindProduct(books, id);
    const Json& mine = Productions(books.Content.Options).FindMine(id);
    std::string payment = books.TestReceipts ? TestPayment(exchange.Text("receipt", LongestReceipt)) : "";
    // A mine is approved by its own entry, even if no product for cash has its id.
    bool isApproved = !payment.empty() && (product["forCash"].Bool() || mine.IsObject());
    exchange.Answer.Set("payment", int(isApproved));
    if (!isApproved)
        return;

    books.Store.Run("INSERT INTO payments (receipt, player, product) VALUES (?, ?, ?) ON CONFLICT DO NOTHING", payment,
        player.Id(), id);
    // A payment id that is stored already leaves the table unchanged. The retry then ends here,
    // with its approval in the answer but without a second credit.
    if (books.Store.Changes() == 0)
        return;
    Credit(books, player, product);
    if (isSpecial)
        special.Deliver(player);
    if (mine.IsObject())
        Productions::StartMine(books, player, mine);
}

}

void AddBankRequests(Routes& routes)
{
    routes.Add(DataKey::BuyVip, BuyProduct);
    routes.Add(DataKey::BuyProductForCashAndroid, CheckPayment);
}

}
