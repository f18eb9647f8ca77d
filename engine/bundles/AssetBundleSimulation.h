#pragma once

#include "engine/bundles/AssetBundleLoadOperation.h"

// Load operations that return the assets given to them, for tools and tests that run without bundles.
namespace engine
{
/// Finishes at the third call of IsDone, so that callers wait as they do for a real load.
class AssetBundleLoadAssetOperationSimulation final : public AssetBundleLoadAssetOperation
{
public:
    explicit AssetBundleLoadAssetOperationSimulation(Ref<Asset> asset) : m_asset(std::move(asset)) {}

    bool IsDone() const override { return ++m_polls >= 3; }
    bool Update() override { return false; }

private:
    Ref<Asset> LoadedAsset() const override { return m_asset; }

    Ref<Asset> m_asset;
    mutable int m_polls = 0;
};

/// Is finished from the start.
class AssetBundleLoadAllAssetsOperationSimulation final : public AssetBundleLoadOperation
{
public:
    explicit AssetBundleLoadAllAssetsOperationSimulation(std::vector<Ref<Asset>> assets) : m_assets(std::move(assets))
    {
    }

    const std::vector<Ref<Asset>>& GetAssets() const { return m_assets; }
    bool IsDone() const override { return true; }
    bool Update() override { return false; }

private:
    std::vector<Ref<Asset>> m_assets;
};
}
