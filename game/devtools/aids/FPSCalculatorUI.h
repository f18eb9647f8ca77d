#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Text;
}

namespace KV
{
/// Shows the present, average and lowest frame rate in a development build.
class FPSCalculatorUI final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override { ++m_frameCount; }

private:
    void Calc();
    void Show(engine::Text& text, const char* header, double value) const;

    float m_normalFPSThreshold = 30;   // below it a value shows yellow
    float m_lowFPSThreshold = 25;   // below it red
    float m_refreshInterval = 1;
    int m_minCountingCooldown = 10;   // seconds before the minimum is tracked
    int m_averageCount = 20;   // measurements
    engine::Ref<engine::Text> m_mainText;
    engine::Ref<engine::Text> m_averageText;   // may be none
    engine::Ref<engine::Text> m_minText;   // may be none

    int m_frameCount = 0;
    double m_lastCalcTime = 0;
    std::deque<double> m_latest;
    double m_minFrameRate = std::numeric_limits<double>::max();
};

/// Counts frames in a development build and shows nothing; the count is for a debugger.
class FPSCalculator final : public engine::Component
{
public:
    int FrameCount() const { return m_frameCount; }
    void TurnCamera() {}   // has no effect

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override { ++m_frameCount; }

private:
    float m_normalFPSThreshold = 30;   // the thresholds are settings only, since nothing is shown
    float m_lowFPSThreshold = 25;
    float m_refreshInterval = 1;
    int m_frameCount = 0;
};
}
