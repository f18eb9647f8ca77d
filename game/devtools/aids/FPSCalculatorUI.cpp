/*
 * Shows the frame rate, its average and its minimum in development builds, and switches its object
 * off elsewhere. A repeating timer calls Calc(), which divides the frames counted since the last
 * pass by the real time gone by and passes each figure to Show() for text and colour.
 */
#include "game/devtools/aids/FPSCalculatorUI.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Text.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FPSCalculatorUI)
ENGINE_CLASS(FPSCalculator)

namespace
{
// Rounds to two decimals, so 59.876 becomes 59.88.
double ToHundredths(double value) { return std::nearbyint(value * 100) / 100; }
}

void FPSCalculatorUI::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("normalFPSThreshold", m_normalFPSThreshold)("lowFPSThreshold", m_lowFPSThreshold);
    fields("refreshInterval", m_refreshInterval)("minCountingCooldown", m_minCountingCooldown);
    fields("averageCountnterval", m_averageCount);
    fields("MainTextMesh", m_mainText)("AverageTextMesh", m_averageText)("MinTextMesh", m_minText);
}

void FPSCalculatorUI::StepStart()
{
    if (!App::IsDevelopment())
        return Here().SetActive(false);
    Here().StayAcrossScenes();
    // The minimum can only fall, so a slow start would stay in it for good. Its text is hidden for
    // a while, and Calc() takes its activity as the sign to start counting.
    if (m_minText)
    {
        m_minText->Here().SetActive(false);
        CallAfter(m_minCountingCooldown, [this] { m_minText->Here().SetActive(true); });
    }
    CallEvery(0, m_refreshInterval, [this] { Calc(); });
}

void FPSCalculatorUI::Calc()
{
    // Measures the time that really passed, since a timer may fire later than its interval.
    const double seconds = Time().RealTime() - std::exchange(m_lastCalcTime, Time().RealTime());
    // The counter is reset only when time has passed; otherwise the frames carry over to the next
    // pass.
    const double rate = seconds > 0 ? ToHundredths(std::exchange(m_frameCount, 0) / seconds) : 0;
    Show(*m_mainText, "FPS", rate);
    if (m_averageText)
    {
        m_latest.push_back(rate);
        // At least one rate is kept even for a count of 0 or less, so the division below has a
        // non-zero size.
        if (int(m_latest.size()) > std::max(m_averageCount, 1))
            m_latest.pop_front();
        Show(*m_averageText, "AVR",
            ToHundredths(std::reduce(m_latest.begin(), m_latest.end()) / double(m_latest.size())));
    }
    if (m_minText && m_minText->Here().IsActive())
    {
        m_minFrameRate = std::min(m_minFrameRate, rate);
        Show(*m_minText, "MIN", m_minFrameRate);
    }
}

void FPSCalculatorUI::Show(Text& text, const char* header, double value) const
{
    text.SetContent(std::string(header) + ": " + ToText(value));
    // The limits are exclusive: with 30 and 50, a rate of 29.99 is red, 30 is yellow and 50 is
    // green.
    text.SetTint(value < m_lowFPSThreshold ? Colour::Red
            : value < m_normalFPSThreshold ? Colour::Yellow
                                           : Colour::Green);
}

void FPSCalculator::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("normalFPSThreshold", m_normalFPSThreshold)("lowFPSThreshold", m_lowFPSThreshold);
    fields("refreshInterval", m_refreshInterval).Operation("TurnCamera", this, &FPSCalculator::TurnCamera);
}

void FPSCalculator::StepStart()
{
    if (!App::IsDevelopment())
        return Here().SetActive(false);
    CallEvery(m_refreshInterval, m_refreshInterval, [this] { m_frameCount = 0; });
}
}
