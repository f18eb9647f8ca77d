#pragma once

#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
/// The network of the game's host.
class IAdsHost : public virtual IAdsVideo
{
};
}
