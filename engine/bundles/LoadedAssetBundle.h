#pragma once

#include "engine/base/objects/Action.h"
#include "engine/bundles/Bundle.h"

namespace engine
{
/// A bundle that AssetBundleManager holds open.
class LoadedAssetBundle final : public Object
{
public:
    explicit LoadedAssetBundle(Ref<Bundle> bundle) : assetBundle(std::move(bundle)) {}

    const Ref<Bundle> assetBundle;
    int referencedCount = 1;   // grows with each request for the bundle after it has loaded
    Action<> Unloaded;   // raised by AssetBundleManager::UnloadAssets
};
}
