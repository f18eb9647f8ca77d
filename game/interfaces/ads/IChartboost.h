#pragma once

#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
/// A network of full-screen advertisements.
class IChartboost : public virtual IAdsVideo
{
};
}
