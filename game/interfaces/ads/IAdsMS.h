#pragma once

#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
/// The network of the Windows store.
class IAdsMS : public virtual IAdsVideo
{
};
}
