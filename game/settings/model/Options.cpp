/*
 * Connects the options with the rest of the game: it answers questions about their values and
 * turns messages into calls on the appliers. StepStart initialises the appliers, subscribes in
 * both directions and loads the common options; the graphics follow when DataInited arrives. A
 * change comes in as UISettingChange and goes to one applier, chosen by its tab, while storing
 * waits until the Settings window closes. The appliers send their events through this object, so
 * its subscribers hear of changes from here.
 */
#include "game/settings/model/Options.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/MaterialTools.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/IPushWoosh.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Options)

// Life cycle

void Options::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("graphicsAndControllingApplier", m_graphicsAndControlling)("controlsApplier", m_controls);
    fields("graphicApplier", m_graphic);
}

void Options::StepStart()
{
    // The appliers get this object and their services before the subscriptions and LoadSettings
    // below, since they need both to send events and to load.
    m_common.Init(*this, m_store, m_socialSettings, m_localization, m_logger, m_webPageManager);
    m_graphicsAndControlling.Init(*this, m_input);
    m_markers.Init(*this);

    // The first three calls let this object hear others; the next five let others hear it. The
    // social settings are on both sides.
    m_ui->AddSubscriber(*this);
    m_sceneManager->AddSubscriber(*this);   // the interface doesn't relay LoadMapComplete and PlatformUserLoginned
    m_socialSettings->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_input.TheRef());
    AddSubscriber(m_profile.TheRef());
    AddSubscriber(m_localization.TheRef());
    AddSubscriber(m_socialSettings.TheRef());

    if (!m_input->IsMobile())
        Screen::SetFullScreen(true);   // at the desktop's own resolution
    m_common.LoadSettings();
}

void Options::StepDestroy()
{
    // The test covers an interface that is already gone when this node is destroyed.
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

// The player

std::string Options::PlayerName() const { return m_profile->PlayerName(); }
// The ID 42 and the version 1.5 give "#42 v1.5".
std::string Options::PlayerID() const { return Format("#{0} v{1}", m_profile->ID(), m_developmentData->Version()); }
Ref<CurrencyValue> Options::ChangeNickPrice() const { return m_profile->ChangeNickPrice(); }
bool Options::OKAccount() const { return m_common.HasAccount(SocialPlatform::Odnoklassniki); }
bool Options::FBAccount() const { return m_common.HasAccount(SocialPlatform::Facebook); }
bool Options::MailAccount() const { return m_common.HasAccount(SocialPlatform::Mail); }
bool Options::VKAccount() const { return m_common.HasAccount(SocialPlatform::Vkontakte); }

// Controls

float Options::SensitivityAutolock() const
{
    return m_controls.Sensitivity(GameSettingsParameter::SensitivityAutolock);
}

bool Options::FloatingJoystickMove() const
{
    return m_graphicsAndControlling.IsOn(GameSettingsParameter::FloatingJoystickMove);
}

bool Options::FloatingJoystickAiming() const
{
    return m_graphicsAndControlling.IsOn(GameSettingsParameter::FloatingJoystickAiming);
}

// For the pages

const OrderedMap<SettingsTab, OrderedMap<GameSettingsParameter, SettingType>>& Options::Elements()
{
    // Both rows are in the start table, and one of them goes: a mobile device keeps
    // FloatingJoystickMove, others keep FullScreen.
    m_elements[SettingsTab::GraphicsAndControlling].Remove(
        m_input->IsMobile() ? GameSettingsParameter::FullScreen : GameSettingsParameter::FloatingJoystickMove);
    if (!m_pushMessages->HasService() || m_ui->IsSteam())
        m_elements[SettingsTab::Main].Remove(GameSettingsParameter::Notifications);
    // Compared at the moment of the call: with a minimum of 5, level 4 removes the row and level 5
    // leaves it.
    if (m_profile->LevelCalculator().Level() < m_gameData->AccountManagementMinLevel())
        m_elements[SettingsTab::Main].Remove(GameSettingsParameter::Account);
    return m_elements;
}

// Brings values of different types to one int by trying tables of getters in turn. An option
// stands in one table at most, so their order doesn't affect the result. The tables are static and
// hold member pointers, not values, so each call reads the present state.
int Options::GetParameter(GameSettingsParameter parameter) const
{
    using enum GameSettingsParameter;
    static const std::map<GameSettingsParameter, int (Options::*)() const> numbers = {
        {ClippingPlanes, &Options::RenderDistance}, {Effects, &Options::EffectsQuality},
        {Textures, &Options::TextureQuality}, {Language, &Options::LanguageIndex}};
    static const std::map<GameSettingsParameter, float (Options::*)() const> shares = {
        {JoystickSens, &Options::JoystickSens}, {SensitivityAutolock, &Options::SensitivityAutolock}};
    static const std::map<GameSettingsParameter, bool (Options::*)() const> switches = {{Shadows, &Options::Shadows},
        {DoubleTapShot, &Options::DoubleTapShot}, {BackingReverse, &Options::BackingReverse},
        {AlternativeCamera, &Options::AlternativeControls}, {AutoAim, &Options::AutoAim},
        {CompactConsumables, &Options::CompactConsumables}, {AlterMobileControl, &Options::AlterMobileControl},
        {FloatingJoystickMove, &Options::FloatingJoystickMove},
        {FloatingJoystickAiming, &Options::FloatingJoystickAiming}, {TurretLock, &Options::TurretLock},
        {MailAccount, &Options::MailAccount}, {FBAccount, &Options::FBAccount}, {OKAccount, &Options::OKAccount},
        {VKAccount, &Options::VKAccount}, {Notifications, &Options::Notifications}, {ShowDamage, &Options::ShowDamage}};

    // A share of 0.35 becomes 35.
    auto percent = [](float share) { return Rounded(share * 100); };
    if (auto found = numbers.find(parameter); found != numbers.end())
        return (this->*found->second)();
    // The bool turns into 1 or 0.
    if (auto found = switches.find(parameter); found != switches.end())
        return (this->*found->second)();
    if (auto found = shares.find(parameter); found != shares.end())
        return percent((this->*found->second)());
    // Volumes are recognised by the common applier, not by a table here, and are given in percent
    // like the sensitivities.
    if (m_common.HasVolume(parameter))
        return percent(GetSoundVolume(parameter));
    if (auto marker = MarkerOf(parameter))
        return GetMarker(*marker);
    // An unknown option can't be told from a switch that is off or a slider at 0.
    return 0;
}

int Options::GetMinValueSlider(GameSettingsParameter parameter) const
{
    return parameter == GameSettingsParameter::SensitivityAutolock ? m_controls.SensitivitySliderMinValue() : 0;
}

// Messages

void Options::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::UISettingChange:
        return Change(parameters);
    case Message::DataInited:
        // Loading the graphics also sets the engine's quality and sends the events of all parts,
        // so listeners get the stored state at this point, not in StepStart.
        return m_graphicsAndControlling.LoadSettings();
    case Message::LoadMapComplete:
        // The material level comes with the copied preset but isn't among the parts that
        // ApplyParts sets, so it is applied here after a map has loaded.
        return ChangeMaterialQuality(CurrentGraphicsDefaults().materialQualityLevel);
    case Message::PlatformUserLoginned:
        return m_common.ApplyPlatform();
    case Message::Button:
        // Other buttons arrive under the same message. This one sends the profile to the server;
        // the preferences are written on WindowClosed instead.
        if (PickByValue<ButtonKey>(parameters) != ButtonKey::OptionsAccept)
            return;
        m_logger->Verbose("Save profile on options OK button click");
        return m_profile->SaveToServer();
    case Message::WindowClosed:
        // Graphics changes took effect when they were made, so closing the window stores them,
        // whichever way it was closed.
        if (PickByValue<KELWindow>(parameters) == KELWindow::Settings)
            Save();
        return;
    case Message::MessageBoxResult:
        if (PickByValue<MessageBoxType>(parameters) == MessageBoxType::ServerSelect && PickByValue<bool>(parameters))
            GameData::QuitGame();   // the next start asks for the server
        return;
    default:
        return;
    }
}

void Options::Change(const Params& parameters)
{
    // The list carries the tab, the option and its value together; the applier picks its own
    // values from the same list. A change from another tab is dropped.
    SettingsTab tab = PickByValue<SettingsTab>(parameters);
    if (tab == SettingsTab::GraphicsAndControlling)
        m_graphicsAndControlling.Apply(parameters);
    else if (tab == SettingsTab::Main)
        m_common.Apply(parameters);
}

void Options::Save()
{
    m_graphicsAndControlling.SaveSettings();
    m_common.SaveSettings();
    // Tells the next LoadSettings of the graphics to use the stored values instead of the device's
    // level. It is set after the graphics have done their own Prefs::Save, so the save below is
    // needed for it.
    Prefs::Set("FirstBoot", 1);
    Prefs::Save();
}
}
