/*
 * Lets the player type a name and sends it to the settings page when the button is clicked.
 * OnSetup stores the caption's key and the price, from which the caption can be rebuilt after a
 * language change. The button is enabled or disabled by comparing the typed text with the
 * profile's name, at setup, when the name changes and through the ChangeValue operation.
 */
#include "game/settings/windows/SettingsInput.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsInput)

void SettingsInput::Fields(FieldList& fields)
{
    VNInput::Fields(fields);
    fields("button", m_button);
    fields.Operation("ChangeValue", this, &SettingsInput::ChangeValue);
}

void SettingsInput::OnSetup(KELParams& param)
{
    VNInput::OnSetup(param);
    // Events are enabled at the first setup only, though the page repeats the setup whenever it
    // fills the line.
    if (!WasSetup())
        EnableEvents(true);
    // The name is the string at 0 and the caption's key the one at 1, so the sender must keep that
    // order.
    m_key = param.Get<std::string>(1);
    m_price = param.Get<CurrencyValue>();
    m_button->View().EnableWidget("Icon", bool(m_price));
    if (m_price)
        m_button->View().SetWidget("Icon", NIMBOTools::GetPriceIcon(m_price->Type()));
    else
        m_button->View().GetWidget("Text")->SetPosX(0);
    ShowCaption();
    ChangeValue();
}

void SettingsInput::Init()
{
    VNInput::Init();
    if (!NIMBOManager::IsBattle())
        return;
    Input().SetInteractable(false);
    m_button->View().Disable();
}

void SettingsInput::KELEventHandler(KELEvent event, KELParams&)
{
    if (event == KELEvent::LanguageChanged)
    {
        KELDebug::Log(KELDebug::Source::Temp, "key {0} {1}", m_key, KELGUI::Localize(m_key));
        ShowCaption();
    }
    else if (event == KELEvent::NickChanged)
        ChangeValue();
}

void SettingsInput::ShowCaption()
{
    const std::string caption = KELGUI::Localize(m_key);
    if (m_price)
        m_button->View().SetWidget("Text", New<PriceTag>(*m_price, caption + " {0}"));
    else
        m_button->View().SetWidget("Text", caption);
}

void SettingsInput::ChangeValue()
{
    constexpr size_t shortestName = 4;
    const std::string name = Input().Content();
    // Three characters are too few, and four are enough if the name differs from the present one.
    const bool isNew = CountCharacters(name) >= shortestName && name != m_profile->PlayerName();
    m_button->View().Perform(isNew ? KELViewEvent::Enable : KELViewEvent::Disable);
}

// The control has to stand inside a SettingsLine, which adds the option's type and passes the text
// on.
void SettingsInput::OnChildClick(const KELViewEventArgs&) { SettingsLine::Of(*this).Input(Input().Content()); }
}
