#pragma once

#include <string>

namespace Korvane::ScreenControls
{
/// Tells an editor of templates where the choices for a field that holds a custom button's id come from.
struct DevicesCustomButtonAttribute
{
    std::string templateName;   // of the object with the input devices
    std::string controller;   // the tag of the custom controller
};
}
