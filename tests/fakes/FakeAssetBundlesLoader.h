#pragma once

#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Bundles are loaded when the test says so.
class FakeAssetBundlesLoader final : public FakeService<IAssetBundlesLoader>
{
public:
    bool loaded{};

    bool Loaded() const override { return loaded; }
};
}
