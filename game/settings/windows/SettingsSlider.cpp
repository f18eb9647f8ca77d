/*
 * Shows a share as whole per cent and reports changes to the settings line. Both OnSetup and the
 * step buttons work by setting the slider's value, and SliderChanged compares that value with
 * m_shown, so that a value already known is neither reported nor sounded.
 */
#include "game/settings/windows/SettingsSlider.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/controls/Slider.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsSlider)

namespace
{
constexpr float wholeScale = 100;
}

void SettingsSlider::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("slider", m_slider)("sliderCont", m_sliderCont);
    fields.Operation("SliderChanged", this, &SettingsSlider::SliderChanged);
}

void SettingsSlider::Selected()
{
    VNController::Selected();
    m_sliderCont->JoyFocus();
}

void SettingsSlider::OnSetup(KELParams& param)
{
    // Stored before the slider is set, so that a change notice from SetValue finds nothing new. A
    // share of 0.47 becomes 47.
    m_shown = float(Rounded(param.Float() * wholeScale));
    m_slider->SetValue(m_shown);
    if (param.Contains<int>())
        m_slider->SetMinimum(float(param.Int()));
}

void SettingsSlider::SliderChanged()
{
    // The exchange stores the new value and returns the old one for the comparison: going from 47
    // to 48 reports 0.48.
    if (std::exchange(m_shown, m_slider->Value()) == m_slider->Value())
        return;
    SettingsLine::Of(*this).SliderChanged(m_shown / wholeScale);
    NIMBOTools::PlaySound(Sound());
}

/// Not with the press, with which a finger may begin to scroll.
void SettingsSlider::OnChildClick(const KELViewEventArgs& e)
{
    // m_shown is left alone here; if it were changed first, SliderChanged would see no difference
    // and report nothing.
    if (e.IndexAs<Button>() != Button::Slider)
        m_slider->SetValue(m_shown + (e.IndexAs<Button>() == Button::Plus ? 1 : -1));
}
}
