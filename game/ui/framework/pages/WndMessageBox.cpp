/*
 * Fills the message box, decides which keys may answer it and reports the answer. OnSetup reads
 * the type and texts from the event's parameters and then adds prices, the extras of the type and
 * the hot keys, in that order. Clicks arrive in OnChildClick, which raises MessageBoxResult or
 * just hides the box. Most decisions hang on m_type, while m_cost, the last price set, influences
 * both the keys and the answer. While the box is open, a more urgent one can replace it, and an
 * offer to leave disappears once the battle's start has made it outdated.
 */
#include "game/ui/framework/pages/WndMessageBox.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndMessageBox)

namespace
{
constexpr int sellSound = 5;

// View indices of the buttons
constexpr int cancelIndex = 1;
constexpr int acceptIndex = 2;
constexpr int closeIndex = 3;

/// The main button of these has a price, can't be undone, or isn't the only way on.
bool NeedsClick(MessageBoxType type)
{
    return type == MessageBoxType::QuitToHangar || type == MessageBoxType::TestStore ||
        type == MessageBoxType::BlockPlayer || type == MessageBoxType::ClanGet || type == MessageBoxType::LeaveGarage;
}

// Serves as text and as marker: IsOutdated recognises the offer by this key, so MB_QuitToHangar
// has to use the same constant.
constexpr const char* leaveBeforeItBegins = "UI_MB_ToHangar_NotBegun";

bool HasBattleBegun()
{
    // Without a battle controller the answer is false, the same as for a battle that hasn't
    // started.
    const Ref<IBattleController> battle = Services::Active().Find<IBattleController>();
    return battle && battle->BattleStarted();
}

/// The game can't go on behind these boxes, so their cross counts as "no".
bool NeedsAnswer(MessageBoxType type)
{
    // Disconnect belongs here only during a battle; elsewhere its cross just closes the box.
    return type == MessageBoxType::Reconnect || type == MessageBoxType::ServerDataError ||
        type == MessageBoxType::InternalError || (type == MessageBoxType::Disconnect && NIMBOManager::IsBattle());
}
}

void WndMessageBox::MB_Quit()
{
    // The strings are read as title, text, main button and cancel button. Their number matters
    // too, as SetCommonInfo shows a single button for three or fewer.
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::Quit, "UI_MB_QuitConfirmation_Title", "UI_MB_QuitConfirmation_Text", "UI_OK", "UI_Cancel"});
}

void WndMessageBox::MB_QuitToHangar()
{
    // The text is chosen when the box is requested. If the battle begins while the milder text is
    // shown, UpdateEventHandler takes the box away.
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::QuitToHangar, "UI_MB_ToHangar_Title",
            HasBattleBegun() ? "UI_MB_ToHangar_Text" : leaveBeforeItBegins, "UI_OK", "UI_Cancel"});
}

void WndMessageBox::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("main", m_main)("buttonAccept", m_buttonAccept)("buttonCancel", m_buttonCancel)("btnBack", m_btnBack)(
        "unitItem", m_unitItem)("PriceGroup_1", m_priceGroup1)("PriceGroup_2", m_priceGroup2)("soundNEM", m_soundNEM);
}

void WndMessageBox::Init()
{
    Here().MoveToIndex(-1);
    if (const Ref<engine::Selectable> focus = Selection::Current(); focus && !focus->Here().IsBelow(Here()))
        Selection::Select({});   // what is typed next is not for a text field behind the box
    // Only this type can become outdated, so the others do without updates. OnSetup must have set
    // m_type by now, or the updates would stay off.
    EnableUpdate(m_type == MessageBoxType::QuitToHangar);
}

void WndMessageBox::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::MessageBox)
        return GiveWayTo(param);
    if (event != KELEvent::WindowOpened)
        return;
    // Once the battle's end is shown, an offer to leave it has no purpose. When any other window
    // opens, the box moves back to the front.
    const bool offersToLeave = m_type == MessageBoxType::QuitToHangar || m_type == MessageBoxType::SlowConnection;
    if (offersToLeave && param.Get<KELWindow>() == KELWindow::EndBattle)
        KELGUI::Hide({KELWindow::MessageBox});
    else
        Here().MoveToIndex(-1);
}

/// Returns whether the battle has begun behind the offer to leave without a defeat.
bool WndMessageBox::IsOutdated() const
{
    // Compares the key and not a translated text, so the language plays no part.
    return m_main->View().GetWidget("Message")->Key() == leaveBeforeItBegins && HasBattleBegun();
}

void WndMessageBox::UpdateEventHandler(KELUpdateType)
{
    if (IsOutdated())
        KELGUI::Hide({KELWindow::MessageBox});
}

/// A second box is dropped, unless the game can't go on without its answer.
void WndMessageBox::GiveWayTo(KELParams& other)
{
    // A box that is no longer the registered message box must not pass anything on. Otherwise an
    // open Quit box gives way to Reconnect, but an open Reconnect box stays when InternalError
    // arrives.
    const bool isClosing = KELGUI::GetWindowController(KELWindow::MessageBox) != Ref<KELController>(this);
    if (isClosing || NeedsAnswer(m_type) || !NeedsAnswer(other.Get<MessageBoxType>()))
        return;
    // Hiding comes first, so that isClosing can stop this box from passing the event on again if
    // it comes back to this handler.
    KELGUI::Hide({KELWindow::MessageBox});
    KELGUI::Event(KELEvent::MessageBox, other);
}

// Content

void WndMessageBox::OnSetup(KELParams& param)
{
    using enum MessageBoxType;
    // Set before anything else, because HasCard, IsUnitSell and the steps below depend on it.
    m_type = param.Get<MessageBoxType>();
    if (HasCard())
    {
        m_unitItem->Here().SetActive(true);
        m_unitItem->Setup(param);
    }
    const bool isGain = m_type == UnitSell || m_type == UnitMax || m_type == Loyalty;
    SetCommonInfo(param, isGain ? "+" : "");
    SetOwnInfo(param);
    // Comes last because it needs the results of the other steps: whether the cancel button is
    // still active, whether there is a price, and which key list the main button has after
    // SlowConnection has swapped them. Done earlier, Enter and Space would end up on "Leave".
    SetKeys();
}

void WndMessageBox::SetCommonInfo(KELParams& param, const std::string& prefix)
{
    const std::string text = PickByName<KELEvent::MessageBox, std::string>(param, "text");
    SetTitle(PickByName<KELEvent::MessageBox, std::string>(param, "title"));
    // When a vehicle is sold, the text moves to the tip and the message stays empty.
    SetMessage(IsUnitSell() ? "" : text);
    if (IsUnitSell())
        SetTip(text);
    // Title, text and one button make three strings; a fourth is the label of the cancel button.
    // Every string among the parameters counts, so an additional one would bring the second button
    // back.
    if (param.GetList<std::string>().size() <= 3)
        ShowOneButton();
    m_buttonAccept->View().SetWidget("Text", PickByName<KELEvent::MessageBox, std::string>(param, "ok"));
    m_buttonCancel->View().SetWidget("Text", PickByName<KELEvent::MessageBox, std::string>(param, "cancel"));
    SetPrices(param, prefix);
}

void WndMessageBox::SetTitle(const std::string& title) { m_main->View().SetWidget("Title", title); }

void WndMessageBox::SetMessage(const std::string& message) { m_main->View().SetWidget("Message", message); }

void WndMessageBox::SetTip(const std::string& tip) { m_main->View().SetWidget("Tip", tip); }

void WndMessageBox::ShowOneButton()
{
    KELView& button = m_buttonAccept->View();
    button.PlayAnimation(KELAnimationEvent::Custom1);
    button.Rect().SetAnchoredPosition({0, button.Rect().AnchoredPosition().y});   // it opens straight upwards
    button.SetAnimationValue(KELAnimationEvent::Open, 1, {0, 109, 0, 0});
    button.SetWidget("Background", NIMBOTools::LoadSprite("button_blue_windows"));
    // SetKeys later recognises a box with one button by this inactive state.
    m_buttonCancel->Here().SetActive(false);
}

/// Enter, which is called BattleChat, and Space press the main button. An answer that the player may regret needs a
/// click, and so does one to a box that interrupts his typing: he may go on for a while.
void WndMessageBox::SetKeys()
{
    const bool hasOneButton = !m_buttonCancel->Here().IsActive();
    std::vector<ButtonKey>& keys = m_buttonAccept->GamePadHotKeys();
    // With no cancel button, Esc has to press the only button there is.
    if (hasOneButton)
        keys.push_back(ButtonKey::Esc);
    // A Quit box without a price gets both keys, but QuitToHangar or any box with a price and two
    // buttons doesn't. Even a price of zero counts, since SetPrice stores it.
    if (!Keyboard::WantsText() && (hasOneButton || (!m_cost && !NeedsClick(m_type))))
        keys.insert(keys.end(), {ButtonKey::BattleChat, ButtonKey::Space});
    NIMBOInput::AddController(*m_buttonAccept);   // registers the new hot keys
}

void WndMessageBox::SetPrices(const KELParams& param, const std::string& prefix)
{
    // Silver always takes the first place, even when it is zero, and gold takes the second only
    // when there is some. Gold is set last and so becomes m_cost: 500 silver and 20 gold leave the
    // 20 gold there.
    if (Ref<Currency> both = param.Get<Currency>())
    {
        SetPrice(both->Item(CurrencyType::Silver), prefix, 1);
        if (both->Gold() > 0)
            SetPrice(both->Item(CurrencyType::Gold), prefix, 2);
    }
    else if (Ref<CurrencyValue> price = param.Get<CurrencyValue>())
    {
        KELDebug::Log(KELDebug::Source::Temp, "CurrencyValue {0}", price->Amount());
        // The sign is turned round for display, so -300 appears as "+300".
        if (price->Amount().IsNegative())   // a gain
            SetPrice(New<CurrencyValue>(price->Type(), -price->Amount()), "+", 1);
        else
            SetPrice(price, prefix, 1);
    }
}

void WndMessageBox::SetPrice(const Ref<CurrencyValue>& price, std::string prefix, int place)
{
    const std::string valueName = "PriceValue_" + std::to_string(place);
    const std::string iconName = "PriceType_" + std::to_string(place);
    // Each call overwrites the previous price, so the order of the calls in SetPrices decides
    // which one SetKeys and Accept see.
    m_cost = price;

    KELView& main = m_main->View();
    // Zero is neither gain nor loss and is shown without a plus.
    if (price->Amount().IsZero())
        prefix.clear();
    main.EnableWidget(iconName, !price->Amount().IsZero() && !HasCard());
    if (const Ref<SceneObject>& group = place == 1 ? m_priceGroup1 : m_priceGroup2)
        group->SetActive(!HasCard());

    // With a card, the price appears on the card and the box's own value is hidden. Two prices
    // share the card, so the first one moves aside for the second.
    KELView& shown = HasCard() ? m_unitItem->View() : main;
    if (HasCard() && place == 2)
        shown.GetWidget("PriceValue_1")->SetPosX(-80);
    if (HasCard())
        main.HideWidget(valueName);
    shown.ShowWidget(valueName);
    Ref<KELWidget> icon = shown.GetWidget(iconName);
    Ref<KELWidget> value = shown.GetWidget(valueName);
    if (prefix.empty())
        NIMBOTools::ShowPriceInfo(*icon, *value, *price);
    else   // a gain
        NIMBOTools::ShowPriceInfo(
            *icon, *value, NIMBOTools::GetPriceIcon(price->Type()), prefix + KELTools::CurrencyFormat(price->Amount()));
}

void WndMessageBox::SetOwnInfo(KELParams& param)
{
    switch (m_type)
    {
    case MessageBoxType::NotEnoughMoney:
        return NIMBOTools::PlaySound(m_soundNEM);
    case MessageBoxType::UnitSell:
        if (m_unitItem)
        {
            m_unitItem->View().Open();
            m_unitItem->View().EnableWidget("GradientPrice", true);
        }
        return m_buttonAccept->SetSound(sellSound);
    case MessageBoxType::Loyalty:
        m_main->View().SetWidget("Image", param.Get<Sprite>(), true);
        return m_main->View().PlayAnimation(KELAnimationEvent::Custom2);
    case MessageBoxType::Reconnect:
        return ExplainLostServer();
    case MessageBoxType::SlowConnection:   // Esc plays on too
        // The cancel button means "Leave" here, so its keys change places with those of the main
        // button.
        return m_buttonAccept->GamePadHotKeys().swap(m_buttonCancel->GamePadHotKeys());
    case MessageBoxType::ClanGet:
        m_buttonCancel->GamePadHotKeys().clear();
        m_buttonCancel->SetLeadsOn(true);   // to the list of clans
        [[fallthrough]];
    case MessageBoxType::ClanLevel:
        return m_btnBack->Here().SetActive(true);
    default:
        return;
    }
}

/// Says why above the question, which takes the line's place.
void WndMessageBox::ExplainLostServer()
{
    SetTip("UI_ServerList");
    Ref<KELWidget> line = m_main->View().GetWidget("Line2");
    m_main->View().GetWidget("Message")->SetPosY(line->Position().y);
    line->SetPos({-2500, -80, 0});   // off the screen
}

/// Enables each button when its Open animation has ended.
void WndMessageBox::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (event != KELAnimationEvent::Open)
        return;
    if (&controller == &*m_buttonAccept)
    {
        m_buttonAccept->View().Enable();
        // The back button has no animation check of its own and becomes usable together with the
        // main button.
        if (m_btnBack->Here().IsActive())
            m_btnBack->View().Enable();
    }
    else if (&controller == &*m_buttonCancel)
        m_buttonCancel->View().Enable();
}

// Answers

void WndMessageBox::OnChildClick(const KELViewEventArgs& e)
{
    // The order of the branches matters. An outdated offer closes without an answer whichever
    // button was pressed. The cross of a Quit box also just closes it, while that of a Reconnect
    // box goes on to the last branch and answers false.
    if (IsOutdated() || (e.Index() == closeIndex && !NeedsAnswer(m_type)))
        KELGUI::Hide({KELWindow::MessageBox});
    else if (e.Index() == acceptIndex)
        Accept();
    else if (e.Index() == cancelIndex && m_type == MessageBoxType::SlowConnection)
        KELGUI::Event(KELEvent::MessageBoxResult, {MessageBoxType::QuitToHangar, true});   // "Leave"
    else if (e.Index() == cancelIndex || e.Index() == closeIndex)
        KELGUI::Event(KELEvent::MessageBoxResult, {m_type, false});
}

void WndMessageBox::OnViewClick(const KELViewEventArgs& e)
{
    // A click on the box itself, outside its buttons, closes only this type, and no answer is
    // raised.
    if (m_type == MessageBoxType::ClanGet)
        KELGUI::Hide({KELWindow::MessageBox});
}

void WndMessageBox::Accept()
{
    if (m_type == MessageBoxType::ServerSelect)
        m_options->Event(Message::SettingsChanged, {GameSettingsParameter::Server});

    // Names the bank page of the missing currency. Experience can't be bought, so that answer is false.
    ValueList answer{m_type, true};
    // Missing gold gives {NotEnoughMoney, true, Gold}, and missing experience gives
    // {NotEnoughMoney, false}. Any other currency keeps the plain true without naming a page.
    if (m_type == MessageBoxType::NotEnoughMoney && m_cost)
    {
        if (m_cost->Type() == CurrencyType::Exp)
            answer[1] = false;
        else if (m_cost->IsGold() || m_cost->IsSilver())
            answer.push_back(m_cost->IsGold() ? DonationType::Gold : DonationType::Silver);
    }
    KELGUI::Event(KELEvent::MessageBoxResult, answer);
}
}
