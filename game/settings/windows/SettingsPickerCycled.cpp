/*
 * Steps through the languages with two buttons and shows the current one as a caption. OnSetup and
 * each click bring the caption and the buttons in line with m_current; a click then reports the
 * index to the settings line.
 */
#include "game/settings/windows/SettingsPickerCycled.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsPickerCycled)

void SettingsPickerCycled::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button1", m_button1)("button2", m_button2);
}

void SettingsPickerCycled::OnSetup(KELParams& param)
{
    m_current = param.Int();
    m_key = param.String();
    m_list = param.Get<std::vector<std::string>>();
    KELDebug::Log(KELDebug::Source::Temp, "{0} {1}", m_current, Join(m_list, ", "));
    ShowCaption();
    CheckButtons();
}

void SettingsPickerCycled::OnChildClick(const KELViewEventArgs& e)
{
    if (&e.controller == &*m_button1)
        --m_current;
    else if (&e.controller == &*m_button2)
        ++m_current;
    CheckButtons();
    ShowCaption();
    SettingsLine::Of(*this).PickerCycled(m_current);
}

void SettingsPickerCycled::CheckButtons()
{
    // The count is made signed before the subtraction, so having no languages gives -1 and
    // disables both buttons at index 0.
    const int last = int(m_localization->AvailableLanguages().size()) - 1;
    m_button1->View().Perform(m_current > 0 ? KELViewEvent::Enable : KELViewEvent::Disable);
    m_button2->View().Perform(m_current < last ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void SettingsPickerCycled::ShowCaption()
{
    // With the key K and index 1, a list of a and b gives K_b, and an empty list gives K_1. A
    // negative index becomes huge as size_t, so it also falls back to the number.
    View().SetWidget(
        "Text", m_key + "_" + (size_t(m_current) < m_list.size() ? m_list[m_current] : std::to_string(m_current)));
}
}
