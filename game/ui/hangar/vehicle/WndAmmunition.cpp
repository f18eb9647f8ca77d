/*
 * Lets the player buy or sell two kinds of shells for the current vehicle, with a slider for each.
 * UpdateUI gives every Side its kind and ShowSide sets up the slider, whose value is then the
 * wanted count. Its difference from the carried amount decides the button's text, the price and
 * what Apply sends. The step buttons only move the slider. Amounts are not changed here: Apply
 * sends an event, and ConsumableBought makes the window fetch the records again.
 */
#include "game/ui/hangar/vehicle/WndAmmunition.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/Slider.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/parameters/ParameterChange.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndAmmunition)

namespace
{
// Step relies on this order: the four step buttons come first, and those of the second side begin
// at Less2.
enum class AmmunitionButton
{
    Less1 = 0,
    More1 = 1,
    Less2 = 2,
    More2 = 3,
    Apply1 = 4,
    Apply2 = 5,
    Info1 = 6,
    Info2 = 7,
    CloseInfo = 10,
};
}

void WndAmmunition::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    // These are references, so the names below are bound to the array's own elements.
    auto& [first, second] = m_sides;
    fields("main", m_main)("info", m_info);
    fields("left1", first.card)("button1", first.button)("slider1C", first.sliderController)("slider1", first.slider);
    fields("left2", second.card)("button2", second.button)("slider2C", second.sliderController)(
        "slider2", second.slider);
    fields("value1", first.value)("value2", second.value);
}

void WndAmmunition::Init()
{
    constexpr KELAnimationEvent secondCardAppears = KELAnimationEvent::Custom1;
    // Runs before the handlers are attached, so a side without shells cannot reach OnSliderChanged
    // from here; ShowSide calls it for the others.
    UpdateUI();
    for (Side& side : m_sides)
    {
        // The captured reference lasts as long as the window, because m_sides is an array member
        // whose elements do not move.
        side.slider->Changed.Add(this, [this, &side](float) { OnSliderChanged(side); });
        side.button->View().Open();
    }
    m_sides.back().card->View().PlayAnimation(secondCardAppears);
}

void WndAmmunition::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitHangarSelected)
        return UpdateUI();
    if (event != KELEvent::ConsumableBought)
        return;
    for (const Ref<IUIConsumable>& changed : param.Get<std::vector<Ref<IUIConsumable>>>())
        for (Side& side : m_sides)
            if (side.shells && side.shells->ID() == changed->ID())
            {
                // A purchase may have given the vehicle its own record and a sale may have taken
                // it away, so it is looked up anew. Without one, the record from the main data is
                // used.
                Ref<IUIConsumable> own = m_ui->GetUnitConsumable(changed->ID());
                side.shells = own ? own : m_maindata->GetConsumableByID(changed->ID()).As<IUIConsumable>();
                // The slider stays where it is and is compared with the new amount: if 15 were
                // wanted and 15 are now carried, the button is disabled.
                OnSliderChanged(side);
            }
}

void WndAmmunition::UpdateUI()
{
    std::vector<Ref<IUIConsumable>> kinds = m_ui->Consumables();
    std::erase_if(kinds, [unit = m_ui->CurrentUnit()->Unit()](const Ref<IUIConsumable>& kind) {
        // A kind that names no units fits every vehicle.
        const bool fits = kind->Units().empty() || std::ranges::count(kind->Units(), unit) > 0;
        return kind->SlotType() != ConsumableSlotType::Ammunition || !fits;
    });
    for (size_t i = 0; i < m_sides.size(); ++i)
    {
        Side& side = m_sides[i];
        // Kinds after the second are ignored. With fewer than two, the remaining card is hidden
        // and its shells are null, which KELEventHandler checks for.
        side.shells = i < kinds.size() ? kinds[i] : nullptr;
        side.card->Here().SetActive(bool(side.shells));
        if (!side.shells)
            continue;
        if (Ref<IUIConsumable> own = m_ui->GetUnitConsumable(side.shells->ID()))
            side.shells = own;
        ShowSide(side);
    }
}

void WndAmmunition::ShowSide(Side& side)
{
    const Clamper amount = *side.shells->Amount();
    side.slider->SetMinimum(amount.Min());
    // A vehicle may carry more than its limit: with a limit of 30 and 35 on board the maximum is
    // 35, so opening the window does not propose a sale.
    side.slider->SetMaximum(std::max(float(side.shells->GetLimit(m_ui->CurrentUnit()->ID())), amount.Current()));
    side.slider->SetValue(amount.Current());
    // Called directly, so that the side is drawn even if SetValue raises no Changed.
    OnSliderChanged(side);

    Ref<Clamper> damage = side.shells->GetRealDamage(*m_ui->CurrentUnit().As<IUnitHangar>());
    side.card->View().SetWidget("Value", Format("{0:0.#} - {1:0.#}", damage->Min(), damage->Max()));
    side.card->View().SetWidget("Image", side.shells->Sprite());
}

void WndAmmunition::OnSliderChanged(Side& side)
{
    constexpr int saleSound = 20, purchaseSound = 12;
    constexpr float besideIcon = -32;
    const int wanted = Rounded(side.slider->Value());
    // Positive to buy, negative to sell: 12 wanted with 20 carried gives -8.
    const int change = wanted - side.shells->Amount()->Whole();
    if (&side == &m_sides.front())
        KELDebug::Log(KELDebug::Source::Temp, "Slider1Change {0} {1} {2}", wanted, wanted - change,
            side.shells->CurrentPrice()->Amount().ToText());
    side.value->SetContent(std::to_string(wanted));

    KELView& button = side.button->View();
    // Without a change the button keeps its last text and is only disabled.
    if (change != 0)
        button.SetWidget("Text", change > 0 ? "UI_Buy" : "UI_Sell");
    button.Perform(change != 0 ? KELViewEvent::Enable : KELViewEvent::Disable);
    side.button->SetSound(change < 0 ? saleSound : purchaseSound);

    Ref<CurrencyValue> price = change < 0 ? side.shells->SellPrice() : side.shells->CurrentPrice();
    // The cast drops fractions: selling 2 at 0.4 each gives 0.8, hence 0, and the button shows
    // "UI_NoProfit" in place of a sum. With no change at all it shows a plain 0 with its icon.
    const auto money = int64_t(price->AmountDouble() * std::abs(change));
    const bool isInWords = money == 0 && change != 0;
    if (change > 0)
        button.SetWidget("Value", New<PriceTag>(CurrencyValue(price->Type(), money)));
    else
        button.SetWidget("Value", isInWords ? "UI_NoProfit" : KELTools::CurrencyFormat(money));
    button.SetWidget("Icon", isInWords ? NIMBOTools::EmptySprite() : NIMBOTools::GetPriceIcon(price->Type()));
    button.GetWidget("Value")->SetPosX(isInWords ? 0 : besideIcon);
    NIMBOTools::PlaySound(side.sliderController->Sound());
}

void WndAmmunition::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    switch (const auto button = AmmunitionButton(e.Index()))
    {
    case AmmunitionButton::Apply1:
    case AmmunitionButton::Apply2:
        // The comparison gives 0 or 1, which is the side's index.
        return Apply(m_sides[button == AmmunitionButton::Apply2]);
    case AmmunitionButton::Info1:
    case AmmunitionButton::Info2:
        if (!NIMBOManager::IsTutorial())
            ShowInfo(*m_sides[button == AmmunitionButton::Info2].shells);
        return;
    case AmmunitionButton::CloseInfo:
        return ShowFace(false);
    default:
        // Step ignores indices above More2, so unknown buttons do nothing.
        return Step(e, 1);
    }
}

void WndAmmunition::OnChildMouseHold(const KELViewEventArgs& e)
{
    // Holding repeats the step by the sender's own increment. Step's range check keeps a held
    // Apply or info button from acting.
    if (e.Item() == KELItem::Button)
        Step(e, e.Sender().HoldMode().increment);
}

void WndAmmunition::Step(const KELViewEventArgs& e, int amount)
{
    const auto button = AmmunitionButton(e.Index());
    if (button > AmmunitionButton::More2)
        return;
    const bool isLess = button == AmmunitionButton::Less1 || button == AmmunitionButton::Less2;
    Slider& slider = *m_sides[button >= AmmunitionButton::Less2].slider;
    slider.SetValue(slider.Value() + float(isLess ? -amount : amount));
}

void WndAmmunition::Apply(const Side& side)
{
    // Rounded just as in OnSliderChanged, so the number sent is the one that was priced on the
    // button.
    const int change = Rounded(side.slider->Value()) - side.shells->Amount()->Whole();
    // The distance from the array's start gives the kind's number, 0 or 1. The argument must
    // therefore be an element of m_sides, not a copy.
    const int slot = m_maindata->Slots().IdOf(ConsumableSlotType::Ammunition, int(&side - m_sides.data()));
    if (change != 0)
        KELGUI::Event(KELEvent::BuyConsumable, {side.shells->ID(), slot, change, ConsumableSlotType::Ammunition});
}

void WndAmmunition::ShowFace(bool isInfo)
{
    (isInfo ? m_main : m_info)->View().Disable();
    (isInfo ? m_info : m_main)->View().Enable();
}

void WndAmmunition::ShowInfo(const IUIConsumable& shells)
{
    ShowFace(true);
    m_info->View().SetWidget("Name1", shells.Name());
    m_info->View().SetWidget("Name2", shells.Description());
    m_info->View().SetWidget("Image", shells.Sprite());
    // The parameters come from the main data's record with the same id, not from the one passed
    // in, which may be the vehicle's own.
    SetParameters(m_maindata->GetConsumableByID(shells.ID()).As<IUIConsumable>()->UIParameters());
}

void WndAmmunition::SetParameters(const std::vector<Ref<IUIParameter>>& parameters)
{
    constexpr float left = 84, lineHeight = 40;
    // The exchange empties m_infoItems first, so the old lines are killed from a separate list and
    // the indices below start at 0 again.
    for (const Ref<KELController>& line : std::exchange(m_infoItems, {}))
        line->View().Kill();
    KELDebug::Log(KELDebug::Source::Temp, "AMMO INFO {0}", int(parameters.size()));
    for (const Ref<IUIParameter>& parameter : parameters)
    {
        const int index = int(m_infoItems.size());
        m_infoItems.push_back(m_info->AddChild(KELItem::AmmoInfoLine));
        // Lines run downwards from one line above the origin: index 0 is at y 40, 1 at 0 and 2 at
        // -40.
        m_infoItems.back()->SetPosition({left, lineHeight * float(1 - index), 0}, true);
        KELView& line = m_infoItems.back()->View();
        line.SetIndex(index);
        const float change = ShowParameterChange(line, *parameter);
        // A change of 0 gets the positive colour.
        line.SetWidget("Value", change < 0 ? m_ui->ColorNeg() : m_ui->ColorPos());
    }
}
}
