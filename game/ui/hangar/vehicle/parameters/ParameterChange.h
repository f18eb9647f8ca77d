#pragma once

namespace KV
{
class IUIParameter;
class KELView;

/// Writes the parameter's name into the widget "Text" and its signed change into "Value". Returns the change.
float ShowParameterChange(KELView& line, const IUIParameter& parameter);
}
