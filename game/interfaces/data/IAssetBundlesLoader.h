#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Updates the local asset bundles at start-up.
class IAssetBundlesLoader : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool Loaded() const = 0;
};
}
