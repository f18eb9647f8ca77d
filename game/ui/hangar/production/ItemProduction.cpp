/*
 * Shows one production as a card and keeps its button in step with the clock. OnSetup stores the
 * production and draws the icon and the texts of a bonus or an exchange, which stay as they are.
 * ShowPhase runs at once and then each second, and redraws the button and, for a mine, the texts
 * too. A click works the phase out anew and opens the message box or, for a mine that isn't
 * running, starts its purchase in the bank. WndGlobalMap calls Setup again on an existing card to
 * give it a newer production.
 */
#include "game/ui/hangar/production/ItemProduction.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/GlobalMapTypeButton.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/ui/AmountInWords.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/production/ProductionPhase.h"
#include "game/ui/hangar/production/ProductionTexts.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemProduction)

using ProductionTexts::Capitalised;
using ProductionTexts::White;

void ItemProduction::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("btnAction", m_btnAction);
}

void ItemProduction::OnSetup(KELParams& param)
{
    constexpr KELAnimationEvent iconShines = KELAnimationEvent::Custom1;
    constexpr float earliestShine = 0.5f, shineSpread = 2;   // s
    View().SetAnimationGlobalDelay(KELAnimationEvent::Open, param.Float());
    // The random part of the delay keeps the cards from shining in step.
    View().SetAnimationGlobalDelay(iconShines, earliestShine + KELTools::GetRandomF(shineSpread));
    View().PlayAnimation(iconShines);

    m_productData = param.Get<Productions>();
    ProductionTexts::ShowIcon(*View().GetWidget("icon"), *m_productData);
    // A mine has no branch here because ShowPhase writes its texts, which contain a countdown.
    if (m_productData->buff)
        ShowBonus();
    else if (m_productData->exchangeCons)
        ShowExchange();
    ShowPhase();
    EnableUpdate(true);
}

void ItemProduction::UpdateEventHandler(KELUpdateType type)
{
    // A waiting time that runs out changes the button here, without any message from the server.
    if (type == KELUpdateType::Sec1)
        ShowPhase();
}

// Names the currencies without their amounts: a price in gold and silver gives both names in lower
// case, joined by a comma. If every part is zero, the result is empty.
std::string ItemProduction::PriceWords() const
{
    std::string words;
    for (const CurrencyValue& part : ProductionTexts::PriceOf(*m_productData))
        words += (words.empty() ? "" : ", ") + Lower(KELGUI::Localize("UI_" + NameOf(part.Type())));
    return words;
}

void ItemProduction::ShowMine()
{
    const CurrencyMine& mine = *m_productData->currencyMine;
    const std::string currency = Lower(KELGUI::Localize("UI_" + Capitalised(mine.Type)));
    // Days holds seconds in spite of its name: 86400 is shown as one day.
    std::string text = Format(
        KELGUI::Localize("UI_ItemProduction_Income"), mine.Income, currency, ProductionTexts::Duration(mine.Days));
    // DeathTime is the end of the mine in Unix seconds. Once it has passed, the line with the time
    // left is dropped and just the income remains.
    if (const int64_t left = mine.DeathTime - int64_t(GameData::CorrectedCurrentTimeStamp()); left > 0)
        text +=
            "\n" + KELGUI::Localize("UI_ItemProduction_CurrencyMineTime", White(KELTools::GetTimeString(int(left))));
    View().SetWidget("TextTop", ProductionTexts::MineTitleKey(*m_productData));
    View().SetWidget("TextBot", text);
}

void ItemProduction::ShowBonus()
{
    View().SetWidget("TextTop", "UI_ItemProduction_ActivateBonus_" + Capitalised(m_productData->SubTypeProduct));
    View().SetWidget("TextBot",
        KELGUI::Localize("UI_ItemProduction_ExchangeBonus", PriceWords()) + "\n" +
            ProductionTexts::BonusList(*m_productData));
}

void ItemProduction::ShowExchange()
{
    const Consumable& exchange = *m_productData->exchangeCons;
    const std::string goods = ProductionTexts::GoodsOf(exchange);
    View().SetWidget("TextTop",
        Capitalised(goods) + " " +
            KELGUI::Localize("UI_ItemProduction_Consumable_" + Capitalised(m_productData->SubTypeProduct)));
    View().SetWidget("TextBot",
        KELGUI::Localize("UI_ItemProduction_ExchangeConsumable", PriceWords()) + " " +
            White(exchange.money ? AmountInWords(*exchange.money) : Lower(goods)));
}

void ItemProduction::ShowPhase()
{
    // One reading of the clock serves the caption, the bar and the enabled state, so they agree
    // within a redraw.
    const ProductionPhase phase = ProductionPhase::Now(*m_productData);
    Ref<CurrencyMine> mine = m_productData->currencyMine;
    if (mine)
        ShowMine();

    KELView& button = m_btnAction->View();
    auto show = [&](const char* look, const std::string& caption) {
        button.SetWidget("Background", NIMBOTools::LoadSprite(look));
        button.SetWidget("Text", caption);
    };
    m_btnAction->SetLeadsOn(phase.state == GlobalMapTypeButton::Take);
    const bool isWaiting = phase.state == GlobalMapTypeButton::Expect;
    // A mine that is neither waiting nor ready shows its price on the button, as WndGlobalMap
    // entered it from the bank. A bonus or an exchange names its currencies in the text below, so
    // its button needs no price.
    if (isWaiting)
        show("Button_Zebra",
            KELGUI::Localize(phase.captionKey) + " " +
                KELTools::GetTimeString(int(phase.remaining), {.periodsCount = 3, .shortening = true}));
    else if (phase.state == GlobalMapTypeButton::Take)
        show("Button_Green", "UI_ItemProduction_Take");
    else if (mine)
        show("Button_Green", Format("{0} {1}", mine->Price, KELGUI::LocalizeIfKey(mine->TypePrice)));
    else
        show("Button_Basic", "UI_ItemProduction_Exchange");
    // With 900 s left of 3600 the bar is 0.75 full. The check of total prevents a division by
    // zero.
    button.SetWidget("Filled", isWaiting && phase.total > 0 ? 1 - float(phase.remaining) / float(phase.total) : 0.f);
    button.Perform(isWaiting ? KELViewEvent::Disable : KELViewEvent::Enable);
}

void ItemProduction::OnChildClick(const KELViewEventArgs& e)
{
    auto openBox = [this](ProductionPurpose purpose) {
        KELGUI::Event(KELEvent::GlobalMessageBox, {m_productData, int(purpose)});
    };
    // The phase is computed again because the drawn one can be a second old.
    const GlobalMapTypeButton state = ProductionPhase::Now(*m_productData).state;
    // Without a mine, the index of the pressed button is itself the purpose of the box. The main
    // button of a mine depends on the phase: Take opens the box to collect, Exchange buys the bank
    // product named by Innap, and Expect does nothing.
    if (ProductionPurpose(e.Index()) == ProductionPurpose::Information || !m_productData->currencyMine)
        openBox(ProductionPurpose(e.Index()));
    else if (state == GlobalMapTypeButton::Take)
        openBox(ProductionPurpose::TakeIncome);
    else if (state == GlobalMapTypeButton::Exchange)
        KELGUI::Event(KELEvent::BankBuyProductId, {m_productData->currencyMine->Innap});
}
}
