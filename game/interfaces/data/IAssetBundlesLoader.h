#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Brings the game's content up to date at the start.
class IAssetBundlesLoader : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool Loaded() const = 0;
};
}
