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
    bool CheckLocalStore() const;
    bool CheckBundle(const std::string& name, const std::string& hash, int64_t size) const;
    void RemoveDropped();
    std::string FileOf(const std::string& bundle) const { return m_basePath + "/" + bundle; }

    std::string m_assetsPath;
    std::string m_basePath;   // the platform's folder below m_assetsPath
};
}
