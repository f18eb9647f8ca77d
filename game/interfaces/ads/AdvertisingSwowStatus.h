#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How showing a video went.
ENGINE_ENUM(AdvertisingSwowStatus, None = 0, ShowStarting = 1, ShowFailed = 2, ShowSkipped = 3, ShowFinised = 4,
    ShowNotVideoContent = 5, SwowOrRequestTimeout = 6)
}
