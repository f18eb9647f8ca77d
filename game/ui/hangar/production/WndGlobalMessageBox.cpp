/*
 * Shows the box in which a player reads about a production, pays for it, or collects what it made.
 * OnSetup picks one of the layouts by the kind of production, its phase and the purpose of
 * opening, and each path ends in a single call of ShowButtons. Accept then builds the request from
 * the production, the phase found at opening and the vehicle chosen in the list. CanTake decides
 * which vehicles are offered for finished goods and also, through HasRoom, whether an order makes
 * sense at all.
 */
#include "game/ui/hangar/production/WndGlobalMessageBox.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/DropDown.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/GlobalMapTypeButton.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/ui/AmountInWords.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/production/ProductionPhase.h"
#include "game/ui/hangar/production/ProductionTexts.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndGlobalMessageBox)

using ProductionTexts::Capitalised;
using ProductionTexts::White;

namespace
{
// The indices that the two buttons report in OnChildClick.
enum class ProductionBoxButton
{
    Accept = 1,
    Cancel = 2,
};
}

void WndGlobalMessageBox::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("center", m_center)("buttonAccept", m_buttonAccept)("buttonCancel", m_buttonCancel)("dropdown", m_dropdown);
}

void WndGlobalMessageBox::OnSetup(KELParams& param)
{
    m_productData = param.Get<Productions>();
    // The phase is kept from the opening of the box, because Accept has to send the state that the
    // player was shown.
    m_state = ProductionPhase::Now(*m_productData).state;
    const bool isInformation = ProductionPurpose(param.Int()) == ProductionPurpose::Information;
    ProductionTexts::ShowIcon(*m_center->View().GetWidget("Icon"), *m_productData);
    // A mine is paid for through the bank, so it leaves before the price is drawn.
    if (m_productData->currencyMine)
        return ShowMine(isInformation);
    // An order already placed shows its outcome. Opened for information, the box describes the
    // offer again whatever the phase.
    if (m_productData->exchangeCons && m_state != GlobalMapTypeButton::Exchange && !isInformation)
        return ShowFinished();
    if (m_productData->buff)
        ShowBonus();
    else
        ShowExchange();
    ShowPrice();
    // Room is checked just when the player could buy. The warning replaces the text that ShowBonus
    // or ShowExchange put into TextDown, so it has to come after them.
    const bool isUseless = !isInformation && !HasRoom();
    if (isUseless)
        m_center->View().SetWidget("TextDown", "UI_GMB_ToProduct_NotTavro");
    // With a null key the box has nothing to accept, and closing it is the one choice.
    ShowButtons(isInformation || isUseless ? nullptr : "UI_ItemProduction_Exchange", true);
}

/// Without an accept button the cancel button reads "OK", and Enter and Space press it too. The layout centres a single
/// button.
void WndGlobalMessageBox::ShowButtons(const char* acceptKey, bool hasCancel)
{
    // The key also serves as the condition: null hides the accept button.
    m_buttonAccept->Here().SetActive(acceptKey);
    m_buttonCancel->Here().SetActive(hasCancel);
    if (acceptKey)
        return m_buttonAccept->View().SetWidget("Text", acceptKey);
    m_buttonCancel->View().SetWidget("Text", "UI_OK");
    // This must be a reference, since the keys are added to the button's own list. They are added
    // on each call, so a setup should call ShowButtons once.
    std::vector<ButtonKey>& keys = m_buttonCancel->GamePadHotKeys();
    keys.insert(keys.end(), {ButtonKey::BattleChat, ButtonKey::Space});
}

void WndGlobalMessageBox::ShowMine(bool isInformation)
{
    const CurrencyMine& mine = *m_productData->currencyMine;
    const std::string income = Format(KELGUI::Localize("UI_ItemProduction_Amount"), mine.Income,
        Capitalised(KELGUI::Localize("UI_" + Capitalised(mine.Type))));
    m_center->View().SetWidget("Title", ProductionTexts::MineTitleKey(*m_productData));
    // The same widget holds the warning about mines or, when collecting, the income.
    m_center->View().SetWidget("TextAmmunation", isInformation ? "UI_ItemProduction_Mine_Warning" : White(income));
    // The two buttons exclude each other: information has just the cancel button, collecting just
    // the accept button.
    ShowButtons(isInformation ? nullptr : "UI_ItemProduction_Take", isInformation);
}

void WndGlobalMessageBox::ShowBonus()
{
    using ProductionTexts::Duration;
    const Buff& buff = *m_productData->buff;
    // A Duration of zero means that the bonus lasts the whole battle.
    const std::string inBattle =
        buff.Duration == 0 ? KELGUI::Localize("UI_GMB_ToProduct_WholeBattle") : Duration(buff.Duration);
    KELView& body = m_center->View();
    body.SetWidget("Title", "UI_GMB_ToProduct_GetBonus");
    body.SetWidget("TextBonus", KELGUI::Localize("UI_GMB_ToProduct_Bonus") + ":");
    body.SetWidget("TextBonusChild", ProductionTexts::BonusList(*m_productData));
    // Three lengths in seconds: the effect within a battle, the time the bonus stays active, and
    // the pause before it can be bought again.
    body.SetWidget("TextDown",
        Format(
            KELGUI::Localize("UI_GMB_ToProduct_WorkBonus"), inBattle, Duration(buff.TimeWork), Duration(buff.TimeOut)));
}

void WndGlobalMessageBox::ShowExchange()
{
    const Consumable& exchange = *m_productData->exchangeCons;
    // Hours holds seconds in spite of its name; ProductionPhase uses it as the whole length of the
    // wait.
    const std::string time = " " + White(ProductionTexts::Duration(exchange.Hours));
    KELView& body = m_center->View();
    // Money comes first because such an exchange may have no consumable, which the last part of
    // this method reads.
    if (exchange.money)
        return ShowMoney(" " + KELGUI::Localize("UI_GMB_ToProduct_MoneyReady") + time);
    if (!exchange.TypeAmmun.empty())
    {
        body.SetWidget("Title", "UI_GMB_ToProduct_Ammun_" + Capitalised(exchange.TypeAmmun));
        body.SetWidget("TextAmmunation",
            KELGUI::Localize("UI_GMB_ToProduct_RefillAmmun_" + Capitalised(exchange.TypeAmmun), exchange.Procent));
        return body.SetWidget("TextDown", KELGUI::Localize("UI_GMB_ToProduct_ChoseTank_Ammun") + time);
    }
    const std::string name = Capitalised(KELGUI::Localize(exchange.consumable->Name()));
    // A CountAmmun of 5 gives the name followed by ": 5"; zero gives the hint to choose a vehicle
    // instead.
    const std::string amount = exchange.CountAmmun != 0 ? ": " + std::to_string(exchange.CountAmmun)
                                                        : " " + KELGUI::Localize("UI_GMB_ToProduct_ChoiceTank");
    body.SetWidget("Title", Upper(name));
    body.SetWidget("TextAmmunation", name + amount);
    body.SetWidget("TextDown", KELGUI::Localize("UI_GMB_ToProduct_ChoseTank_Consum", name) + time);
}

/// The template lays the parts of the price out in a row.
void WndGlobalMessageBox::ShowPrice()
{
    // The values are parts of widget names: gold switches on "SecondIcon" and "TextPriceSecond".
    // The method at() throws for an unlisted currency, so a currency added to PriceOf needs an
    // entry here too.
    static const std::map<CurrencyType, std::string> places = {
        {CurrencyType::Exp, "First"}, {CurrencyType::Gold, "Second"}, {CurrencyType::Silver, "Third"}};
    KELView& body = m_center->View();
    body.SetWidget("TextPrice", KELGUI::Localize("UI_GMB_ToProduct_Price") + ":");
    for (const CurrencyValue& part : ProductionTexts::PriceOf(*m_productData))
    {
        const std::string& place = places.at(part.Type());
        body.EnableWidget(place + "Icon", true);
        body.EnableWidget("TextPrice" + place, true);
        body.SetWidget("TextPrice" + place, New<PriceTag>(part));
    }
}

// Serves both the offer, which passes the waiting time as whenReady, and the finished order, which
// passes nothing.
void WndGlobalMessageBox::ShowMoney(const std::string& whenReady)
{
    const Consumable& exchange = *m_productData->exchangeCons;
    KELView& body = m_center->View();
    body.SetWidget("Title", ProductionTexts::GoodsOf(exchange));
    body.SetWidget("TextAmmunation", White(AmountInWords(*exchange.money)));
    body.SetWidget("TextDown", KELGUI::Localize("UI_GMB_ToProduct_Money") + whenReady);
}

void WndGlobalMessageBox::ShowFinished()
{
    const Consumable& exchange = *m_productData->exchangeCons;
    // ShowInstallation draws its layout even when it returns false, so ShowPaidBack afterwards
    // replaces the title and the texts. Goods other than paint that fit no vehicle can't be
    // accepted, and the box just closes.
    if (exchange.money)
        ShowMoney();
    else if (ShowInstallation())
        return ShowButtons("UI_ItemProduction_Settup", true);
    else if (IsPaint(exchange.consumable->SlotType()))
        ShowPaidBack();
    else
        return ShowButtons(nullptr, true);
    ShowButtons("UI_ItemProduction_Take", true);
}

/// Of an order for a paint that no vehicle needs any more, the server returns the price.
void WndGlobalMessageBox::ShowPaidBack()
{
    KELView& body = m_center->View();
    body.SetWidget("Title", ProductionTexts::GoodsOf(*m_productData->exchangeCons));
    body.SetWidget("TextDown", "UI_GMB_ToProduct_NotTavro");
    body.SetWidget("text_list", "UI_GMB_ToProduct_PaidBack");
}

/// Returns whether any vehicle can take the goods.
bool WndGlobalMessageBox::ShowInstallation()
{
    const Consumable& exchange = *m_productData->exchangeCons;
    // Fill offers the vehicles that pass CanTake, and m_vehicles remembers the choice for Accept.
    // CanTake reads the consumable, so an exchange for money must not get here.
    const bool hasVehicle =
        m_vehicles.Fill(*m_dropdown, *m_ui, [this](const IUIUnit& vehicle) { return CanTake(vehicle); });
    KELView& body = m_center->View();
    // The part of the template for buying gives way to the one for installing.
    body.EnableWidget("Trade", false);
    body.EnableWidget("Setup", true);
    body.SetWidget("text_list", hasVehicle ? "UI_Advertising_TextList" : "UI_GMB_ToProduct_NotTavro");
    m_dropdown->Here().SetActive(hasVehicle);
    // Goods without a TypeAmmun are described by their consumable, others by texts for their kind
    // and the share they refill.
    if (exchange.TypeAmmun.empty())
    {
        body.SetWidget("Title",
            Format("{0}: {1}", KELGUI::Localize("UI_GMB_ToProduct_SettupAmmun"),
                KELGUI::Localize(exchange.consumable->Name())));
        body.SetWidget("TextDown", exchange.consumable->Description());
        return hasVehicle;
    }
    body.SetWidget("Title", "UI_GMB_ToProduct_SettupAmmun_" + Capitalised(exchange.TypeAmmun));
    body.SetWidget("TextDown",
        KELGUI::Localize("UI_GMB_ToProduct_RefillAmmun_" + Capitalised(exchange.TypeAmmun), exchange.Procent));
    return hasVehicle;
}

/// Whether any vehicle could take the goods now. Shells will be fired by the time that new ones are ready.
bool WndGlobalMessageBox::HasRoom() const
{
    // A bonus has no exchange and needs no room. The tests before the search also keep CanTake
    // from reading a consumable that isn't there.
    const Ref<Consumable> exchange = m_productData->exchangeCons;
    return !exchange || exchange->money || !exchange->TypeAmmun.empty() ||
        std::ranges::any_of(m_ui->Units(),
            [this](const Ref<IUIUnit>& vehicle) { return vehicle->Status() == Status::Bought && CanTake(*vehicle); });
}

/// The server's rule: goods go onto those of their kind or into a free slot, and a paint takes another one's place.
bool WndGlobalMessageBox::CanTake(const IUIUnit& vehicle) const
{
    constexpr int silverShells = 1;
    const IUIConsumable& goods = *m_productData->exchangeCons->consumable;
    const ConsumableSlotType type = goods.SlotType();
    // Shells depend on free room alone and skip the tests of unit and ownership below. Silver
    // shells use the slot with index 0, all others the one with index 1.
    if (type == ConsumableSlotType::Ammunition)
        return VehicleChoice::HasRoomForShells(
            vehicle, m_maindata->Slots().IdOf(type, goods.ID() == silverShells ? 0 : 1));
    // The goods list the units that they fit; a vehicle outside that list can't take them.
    if (std::ranges::count(goods.Units(), vehicle.Unit()) == 0)
        return false;
    // Any status but Unlocked counts as having the goods.
    const bool isOwned = vehicle.GetConsumableStatus(goods.ID()) != Status::Unlocked;
    // Slots aren't counted for a paint, because it replaces the present one; it is refused just
    // where the vehicle has it already.
    if (IsPaint(type))
        return !isOwned;
    // Goods of the type Consumables can be added to those already held, while other types can't be
    // taken twice.
    if (isOwned)
        return type == ConsumableSlotType::Consumables;
    // With three slots of the type, two held leave room and three don't.
    const auto used =
        std::ranges::count_if(vehicle.Consumables(), [=](const auto& held) { return held->SlotType() == type; });
    return used < m_maindata->Slots().Count(type);
}

void WndGlobalMessageBox::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // Both buttons close the box; just the accept button goes on to a request.
    KELGUI::Hide({KELWindow::GlobalMessageBox});
    if (ProductionBoxButton(e.Index()) == ProductionBoxButton::Accept)
        Accept();
}

void WndGlobalMessageBox::Accept()
{
    // The request begins with type, state and Id, and ends with the key of the operation; the ID
    // of a chosen vehicle stands before that key. The order of the branches matters: a chosen
    // vehicle means finished goods, and Take without one covers money and a paint that is paid
    // back. Neither costs anything, so the balance is checked last, for a new purchase alone.
    ValueList request{m_productData->TypeProduct, m_state, m_productData->Id};
    if (m_productData->currencyMine)
        request.push_back(DataKey::CurrencyMine);
    else if (const std::optional<int> vehicle = m_vehicles.ChosenID())
        request.insert(request.end(), {*vehicle, DataKey::BuyingConsumApply});
    else if (m_state == GlobalMapTypeButton::Take)   // money
        request.push_back(DataKey::BuyingConsumApply);
    else if (HasEnoughBalans())
        request.push_back(m_productData->buff ? DataKey::BuffGet : DataKey::BuyingConsumGet);
    else
        return;
    KELGUI::Event(KELEvent::GlobalProductionSendData, request);
}

/// The player is told of the first part of the price that he lacks.
bool WndGlobalMessageBox::HasEnoughBalans() const
{
    // The search stops at the first part that RequireMoney refuses. A player short of both gold
    // and silver is asked about gold, as PriceOf puts it first. An empty price counts as
    // affordable.
    return std::ranges::all_of(ProductionTexts::PriceOf(*m_productData),
        [&](const CurrencyValue& part) { return m_store->RequireMoney(part); });
}
}
