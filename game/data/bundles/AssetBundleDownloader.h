#pragma once

#include "game/data/bundles/AssetBundleDownloaderAbstract.h"

namespace KV
{
/// Updates the bundles on this device. Without a server it uses those that are stored.
class AssetBundleDownloader final : public AssetBundleDownloaderAbstract
{
public:
    void StepCreate() override;
    void StepStart() override;

    const std::string& AssetsPath() const { return m_assetsPath; }

private:
    engine::Routine Begin();
    engine::Routine CheckLocalStore();
    engine::Routine CheckBundle(std::string name, std::string hash, int64_t size);
    bool RemoveDropped();
    bool IsStored(const Bundleinfo& bundle) const;
    std::string FileOf(const std::string& bundle) const { return m_basePath + "/" + bundle; }

    std::string m_assetsPath;
    std::string m_basePath;   // the platform's folder below m_assetsPath
    bool m_isLocalAssetsGood = false;
    std::vector<Bundleinfo> m_localBundles;   // the stored bundles that passed the check
};
}
