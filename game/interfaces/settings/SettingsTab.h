#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Pages of the settings window.
ENGINE_ENUM(SettingsTab, Main = 0, GraphicsAndControlling = 1)
}
