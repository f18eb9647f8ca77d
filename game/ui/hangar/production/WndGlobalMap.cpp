/*
 * Fills the map window with a card for each production that can be shown and keeps the cards up to
 * date. Init takes the list from Listed, creates the cards and fits their width. Later events call
 * Listed again and hand the new productions to the existing cards, which are found by the
 * production's Id.
 */
#include "game/ui/hangar/production/WndGlobalMap.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndGlobalMap)

void WndGlobalMap::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("content", m_content);
}

/// The productions that can be shown, with the bank's prices entered in the mines.
std::vector<Ref<Productions>> WndGlobalMap::Listed() const
{
    Ref<ProductData> catalogue = m_controllerForItemProduction->ProductionData();
    // Without a catalogue the list is empty, and Init shows the widget "Nothing". The vector is a
    // copy, so removing entries leaves the catalogue alone.
    std::vector<Ref<Productions>> listed = catalogue ? catalogue->ProductionsData() : std::vector<Ref<Productions>>();
    // An exchange with neither consumable nor money is dropped because the card and the box read
    // one of the two without a check.
    std::erase_if(listed, [](const Ref<Productions>& production) {
        const Ref<Consumable> exchange = production->exchangeCons;
        return !production->currencyMine && !production->buff &&
            !(exchange && (exchange->consumable || exchange->money));
    });
    // The prices are written into the mines that the productions refer to, so the cards see them
    // through their own references. This has to be repeated for each new catalogue.
    for (const Ref<Productions>& production : listed)
        for (const Ref<IUIBankItem>& product : m_bank->Items())
            if (Ref<CurrencyMine> mine = production->currencyMine; mine && product->StringID() == mine->Innap)
            {
                mine->Price = product->Price()->Amount().ToFloat();
                // With an amount of zero there is no currency to name, so the bank's whole price
                // text is taken instead.
                mine->TypePrice = mine->Price != 0 ? product->Price()->StringCurrency() : product->PriceString();
            }
    return listed;
}

void WndGlobalMap::Init()
{
    constexpr float stagger = 0.1f;   // s
    const std::vector<Ref<Productions>> listed = Listed();
    View().SetWidget("Title", "UI_ItemProduction_Title");
    View().EnableWidget("Nothing", listed.empty());
    float delay = stagger;
    for (const Ref<Productions>& production : listed)
    {
        Ref<KELController> card = m_content->AddChild(KELItem::ItemProduction, m_grid);
        // RefreshCards finds the card by this index.
        card->View().SetIndex(production->Id);
        // The delay grows before it is passed: the first card opens after 0.2 s, the second after
        // 0.3 s.
        card->Setup({production, delay += stagger});
    }
    FitCards();
}

void WndGlobalMap::FitCards()
{
    // Axis 0 is the width; the height of a card is left as it is.
    for (const Ref<SceneObject>& card : m_grid->Children())
        LayoutRect::Of(*card).SetSizeAlong(0, m_content->Rect().Width());
}

/// The service builds a new catalogue after each result and whenever the profile has changed.
void WndGlobalMap::KELEventHandler(KELEvent event, KELParams&)
{
    if (event == KELEvent::ExchangeConsumable || event == KELEvent::BuyingBuffs || event == KELEvent::GoldMine)
        RefreshCards();
    else if (event == KELEvent::BankItemsChanged)
        CallAfter(0, [this] { RefreshCards(); });   // the service may get this message after the window
    else if (event == KELEvent::ResolutionChanged)
        FitCards();
}

void WndGlobalMap::RefreshCards()
{
    // A card holds on to the production it was given, so it needs the new object to show new
    // times. Productions without a card are passed over, since cards are created in Init alone.
    for (const Ref<Productions>& production : Listed())
        if (Ref<KELController> card = GetChild(KELItem::ItemProduction, production->Id))
            card->Setup({production});
}
}
