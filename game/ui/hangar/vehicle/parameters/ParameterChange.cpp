#include "game/ui/hangar/vehicle/parameters/ParameterChange.h"

#include "engine/base/Format.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
// Prefers the percentage and falls back to the plain difference when that is zero. Both are scaled
// by 100 for the text, so a share of 0.15 reads "+15%", but the caller gets 0.15 back.
float ShowParameterChange(KELView& line, const IUIParameter& parameter)
{
    const bool isShare = parameter.DeltaPercent() != 0;
    const float change = isShare ? parameter.DeltaPercent() : parameter.DeltaValue();
    line.SetWidget("Text", "UI_Parameter_" + NameOf(parameter.ParameterName()));
    line.SetWidget("Value", Format("{0}{1}{2}", change < 0 ? "" : "+", Rounded(change * 100), isShare ? "%" : ""));
    return change;
}
}
