/*
 * Sets decals apart by type from other body kits, so that IPatternController::DrawDecal accepts
 * nothing else.
 */
#pragma once

#include "game/interfaces/economy/IBodyKit.h"

namespace KV
{
class IDecal : public virtual IBodyKit
{
};
}
