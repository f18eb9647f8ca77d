#pragma once

#include "game/data/bundles/AssetBundleDownloaderAbstract.h"

namespace KV
{
/// Downloads the server's bundles into the engine's cache, for a build that loads bundles straight from a web address.
class AssetBundleCacher final : public AssetBundleDownloaderAbstract
{
public:
    void StepStart() override { RunRoutine(Begin()); }

private:
    engine::Routine Begin();
};
}
