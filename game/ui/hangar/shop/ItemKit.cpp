/*
 * Shows one reward of a kit: Setup first places and opens the card, then fills it in the way that
 * suits the kind of reward. The place comes from the view's index, so the index must be set before
 * Setup is called. Text keys and sprite names are built from the names of enum values, so renaming
 * one of those values also changes which texts and pictures are looked up.
 */
#include "game/ui/hangar/shop/ItemKit.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemKit)

void ItemKit::Setup(KELParams& param)
{
    const IUIBankItem& kit = *param.Get<IUIBankItem>();
    // Runs for every kind, so a card whose reward is None, or a Tank without a vehicle, still
    // opens but is not filled.
    Place();
    switch (const auto reward = param.Get<KitType>())
    {
    case KitType::Tank:
        if (Ref<IUnitHangar> unit = param.Get<IUnitHangar>())
            ShowVehicle(*unit);
        return;
    case KitType::Camouflage:
        return ShowPaint(reward, Format("Arm_cam_{0}", kit.CamouflageID()));
    case KitType::Decal:
        return ShowPaint(reward, Format("Sticker_{0}", kit.DecalID()));
    case KitType::Vip:
        return ShowPremium(kit.VipSeconds());
    case KitType::Silver:
        return ShowMoney(kit, CurrencyType::Silver);
    case KitType::Gold:
        return ShowMoney(kit, CurrencyType::Gold);
    case KitType::None:
        return;
    }
}

/// A fourth card has no place and stays closed.
void ItemKit::Place()
{
    struct Spot
    {
        Vec4 position;
        float delay;   // s
    };
    // In order of index: card 0 goes to x = -370 after 0.3 s, card 1 to the centre at once, and
    // card 2 to x = 370 after 0.7 s.
    static const Spot spots[] = {{{-370, 55, 0, 0}, 0.3f}, {{0, 45, 0, 0}, 0}, {{370, 55, 0, 0}, 0.7f}};
    constexpr size_t middle = 1;
    // A negative index turns into a huge number, so the check below rejects it together with 3 and
    // above.
    const auto place = size_t(View().Index());
    if (place >= std::size(spots))
        return;
    if (place == middle)
        Rect().SetSizeDelta({460, 570});
    // The target and the delay belong to the opening animation, so they are set before Open starts
    // it.
    View().SetAnimationValue(KELAnimationEvent::Open, KELAnimationType::Move, spots[place].position);
    View().SetAnimationGlobalDelay(KELAnimationEvent::Open, spots[place].delay);
    View().Open();
}

void ItemKit::ShowVehicle(const IUnitHangar& unit)
{
    View().SetWidget("Title", unit.Name());
    // The two parts are localised one by one, because the joined text is no longer a key.
    View().SetWidget("TextTop",
        KELGUI::Localize("UI_TankClass_" + NameOf(unit.UnitClass())) + "\n" + KELGUI::Localize("UI_KitTank"));
    View().SetWidget("Image", NIMBOTools::LoadSprite("Kit_Tank_" + Upper(unit.Name())), true);
    View().SetWidget("TextDown", "<color=white>+</color> \n" + KELGUI::Localize("UI_Kit_PlusSlot"));
}

void ItemKit::ShowPaint(KitType kind, const std::string& picture)
{
    // For Decal the keys are "UI_Kit_Decal_Title", "UI_Kit_Decal_Time" and "UI_Kit_Decal_Bonus"; a
    // further kind shown this way needs the same three.
    const std::string prefix = "UI_Kit_" + NameOf(kind);
    View().SetWidget("Title", prefix + "_Title");
    View().SetWidget("TextTop", prefix + "_Time");
    View().SetWidget("TextDown", prefix + "_Bonus");
    View().SetWidget("Image", NIMBOTools::LoadSprite(picture));
    View().SetWidget("Image", Vec2{210, 111});
    View().SetWidget("Frame", NIMBOTools::LoadSprite("Slot_Frame"));
}

/// The crown has room for two digits.
void ItemKit::ShowPremium(int seconds)
{
    const std::string days = KELTools::GetLocatizedDays(seconds, true);
    // Relies on the text starting with the number and a space: "14 days" gives "14", which is
    // drawn with the sprites "prem_1" and "prem_4".
    const std::string digits = days.substr(0, days.find(' '));
    View().SetWidget("Title", "VIP");
    View().SetWidget("TextTop", KELGUI::Localize("UI_Kit_Premium_On") + " " + days);
    View().SetWidget("TextDown", "UI_Kit_Premium_Bonus");
    View().SetWidget("Image", NIMBOTools::LoadSprite("Icon_Premium"));
    // The crown is larger when it has to hold two digits.
    View().SetWidget("Image", digits.size() > 1 ? Vec2{234, 200} : Vec2{185, 170});
    View().SetWidget("Digit1", NIMBOTools::LoadSprite("prem_" + digits.substr(0, 1)));
    if (digits.size() == 1)
        return;
    View().SetWidget("Digit2", NIMBOTools::LoadSprite("prem_" + digits.substr(1, 1)));
    // The first digit mirrors the second about the centre: with Digit2 at 40, Digit1 goes to -40.
    // A single digit keeps its own position.
    View().GetWidget("Digit1")->SetPosX(-View().GetWidget("Digit2")->Position().x);
}

/// The picture grows with the amount.
void ItemKit::ShowMoney(const IUIBankItem& kit, CurrencyType currency)
{
    // Each list must ascend, because the loop below lets the last threshold reached win. 800 gold
    // passes 300 and 700 but not 1800, so the picture for 700 stays. Below the lowest threshold
    // the plain reward picture remains. A currency without a list makes at() throw.
    static const std::map<CurrencyType, std::vector<int>> thresholds = {
        {CurrencyType::Silver, {200'000, 500'000, 1'300'000}}, {CurrencyType::Gold, {300, 700, 1800}}};
    for (const Ref<CurrencyValue>& money : kit.KitCurrency())
    {
        if (money->Type() != currency)
            continue;
        View().SetWidget("Title",
            KELTools::CurrencyFormat(money->Amount()) + "\n" + KELGUI::Localize("UI_Kit_Of" + NameOf(currency)));
        View().SetWidget("Image", NIMBOTools::LoadSprite("reward_" + NameOf(currency)));
        for (int least : thresholds.at(currency))
            if (money->Amount() >= least)
                View().SetWidget("Image", NIMBOTools::LoadSprite(Format("Kit_{0}_{1}", currency, least)));
    }
}
}
