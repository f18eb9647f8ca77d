/*
 * Runs a card that offers one reward for watching a video. Setup stores the reward, lists the
 * vehicles that can use it, describes it and shows one of two buttons. The video button locks the
 * UI and asks for the advertisement; the other button, or a call to TakeEarned, ends in Take,
 * which sends the reward together with a vehicle's id. Whether the reward is earned is kept
 * nowhere but in the active state of m_btnAct, so code that toggles this button also changes what
 * TakeEarned and FocusButton do.
 */
#include "game/ui/hangar/vehicle/ItemModule.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/DropDown.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/progression/RewardData.h"
#include "game/interfaces/progression/RewardType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/production/ProductionTexts.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemModule)

void ItemModule::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("dropdown", m_dropdown)("btnAct", m_btnAct)("btnVideo", m_btnVideo)("green", m_green)("red", m_red);
}

void ItemModule::Setup(KELParams& param)
{
    m_reward = param.Get<RewardData>();
    FillVehicles();
    ShowReward();
    // Any string but "red" counts as earned.
    ShowState(param.String() != "red");
}

void ItemModule::FillVehicles()
{
    // Builds a test for one slot type: the vehicle must wear a consumable of that type whose
    // DeathTime is above 0. One with a DeathTime of 0 does not count.
    auto hasExpiring = [](ConsumableSlotType type) {
        return [type](const IUIUnit& vehicle) {
            return std::ranges::any_of(vehicle.Consumables(),
                [=](const auto& worn) { return worn->SlotType() == type && worn->DeathTime() > 0; });
        };
    };
    const std::map<RewardType, std::function<bool(const IUIUnit&)>> fits = {
        {RewardType::Delivery,
            [](const IUIUnit& vehicle) {
                return std::ranges::any_of(vehicle.UIModules(),
                    [](const Ref<IUIModule>& module) { return module->Status() == Status::InProgress; });
            }},
        {RewardType::Ammunition,
            [](const IUIUnit& vehicle) { return VehicleChoice::HasRoomForShells(vehicle, SlotId::SecondAmmunition); }},
        {RewardType::Camouflage, hasExpiring(ConsumableSlotType::Camouflages)},
        {RewardType::Decal, hasExpiring(ConsumableSlotType::BodyKits)},
    };
    const auto rule = fits.find(m_reward->RewardDataType);
    // A reward type without a rule never reaches Fill. The list is hidden both then and when no
    // vehicle fits.
    const bool hasChoice = rule != fits.end() && m_vehicles.Fill(*m_dropdown, *m_ui, rule->second);
    m_dropdown->Here().SetActive(hasChoice);
    View().EnableWidget("text_list", hasChoice);
}

void ItemModule::ShowReward()
{
    // For these types Value is a length of time, written in front of the key's text.
    static const std::map<RewardType, const char*> timeKeys = {{RewardType::Delivery, "UI_Advertising_Delivary"},
        {RewardType::Vip, "UI_Donation_Premium"}, {RewardType::Camouflage, "UI_Advertising_Camouflage"},
        {RewardType::Decal, "UI_Advertising_Decal"}};
    const RewardType type = m_reward->RewardDataType;
    const CurrencyType currency = m_reward->CurrencyDataType;
    // A Value of 50 becomes "+50% " and the localized text.
    auto percentOf = [this](const char* key) { return Format("+{0}% {1}", m_reward->Value, KELGUI::Localize(key)); };
    // A reward without a type or a currency is only logged; the card's texts stay as they were.
    if (type == RewardType::None || (type == RewardType::Money && currency == CurrencyType::None))
        Log::Info(type == RewardType::None ? "RewardType.None!!!" : "CurrencyType.None!!!");
    else if (type == RewardType::Money && currency <= CurrencyType::Exp)
    {
        // Reached for currencies up to Exp in the enum's order, so the place of a new enumerator
        // decides whether it is shown here.
        View().SetWidget("ImageReward", NIMBOTools::LoadSprite("reward_" + NameOf(currency)));
        View().SetWidget("TextDescription", "+" + KELTools::CurrencyFormat(m_reward->Value));
    }
    else if (type == RewardType::LastBattleExtraValue)
    {
        // The single description gives way to a block of three texts. Value is just the percentage
        // in its heading; the sums come ready in CalculatedSilver and CalculatedExp.
        View().EnableWidget("Description", false);
        View().EnableWidget("resultBattle", true);
        View().SetWidget("textTop", percentOf("UI_Advertising_Percent"));
        View().SetWidget("textSilver", "+" + KELTools::CurrencyFormat(int64_t(m_reward->CalculatedSilver)));
        View().SetWidget("textExp", "+" + KELTools::CurrencyFormat(int64_t(m_reward->CalculatedExp)));
    }
    else if (type == RewardType::Ammunition)
        View().SetWidget("Description", percentOf("UI_Advertising_APCRshells"));
    else if (timeKeys.contains(type))
        View().SetWidget(
            "Description", ProductionTexts::Duration(m_reward->Value) + " " + KELGUI::Localize(timeKeys.at(type)));
}

void ItemModule::ShowState(bool isEarned)
{
    View().SetWidget("lightTop", isEarned ? m_green : m_red);
    View().SetWidget("lightBot", isEarned ? m_green : m_red);
    View().SetWidget("frame", NIMBOTools::LoadSprite(isEarned ? "bg_results_02" : "bg_results_01"));
    m_btnVideo->Here().SetActive(!isEarned);
    m_btnAct->Here().SetActive(isEarned);
}

void ItemModule::FocusButton()
{
    if (NIMBOManager::IsGamepad())
        (m_btnAct->Here().IsActive() ? m_btnAct : m_btnVideo)->JoyFocus();
}

void ItemModule::ShowTaken(bool isTaken)
{
    // m_wasClaimed is left alone: after ShowTaken(false) the player can press the button again,
    // but TakeEarned will not claim a second time.
    m_btnAct->Here().SetActive(!isTaken);
    View().EnableWidget("Shadow", isTaken);
    View().EnableWidget("BackgroundGet", isTaken);
}

void ItemModule::DisableButtons()
{
    m_btnVideo->View().Disable();
    m_btnAct->View().Disable();
}

bool ItemModule::TakeEarned()
{
    // An active button means that the reward is earned, the enabled check respects DisableButtons,
    // and m_wasClaimed keeps a claim from being repeated automatically.
    const bool isEarned = m_btnAct->Here().IsActive() && m_btnAct->View().IsEnabled() && !m_wasClaimed;
    if (isEarned)
        Take();
    return isEarned;
}

void ItemModule::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;   // the choice of a car
    KELGUI::Event(KELEvent::Button, {ButtonKey::Down, View().Index()});
    // The sender is told by its address; a button other than m_btnAct is taken for the video
    // button.
    if (&e.controller == &*m_btnAct)
        return Take();
    m_advertisingController->Event(Message::LockUI, {true});
    KELGUI::Event(KELEvent::AdvertisingShow, {true, View().Index(), m_reward});
}

/// Without a vehicle that fits, the reward goes to the first bought one.
void ItemModule::Take()
{
    const std::vector<Ref<IUnitHangar>> owned = m_maindata->MyUnits();
    // The fallback in the event below calls front(), which needs at least one vehicle.
    if (owned.empty())
        return;
    // The flag and the view change before the event goes out, so a handler that answers at once
    // with ShowTaken(false) is not overwritten afterwards.
    m_wasClaimed = true;
    ShowTaken(true);
    KELGUI::Event(KELEvent::AdvertisingSendData, {m_reward, m_vehicles.ChosenID().value_or(owned.front()->ID())});
}
}
