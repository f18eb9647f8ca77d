#pragma once

#include "engine/bundles/Bundle.h"
#include "engine/net/WebCall.h"
#include "engine/scene/Scenes.h"

namespace engine
{
/// An asynchronous operation of AssetBundleManager. Routines can await it.
class AssetBundleLoadOperation : public Object
{
public:
    virtual bool IsDone() const = 0;
    /// Called by the manager each frame. Returns false when the operation has finished.
    virtual bool Update() = 0;
};

/// Loads one bundle.
class AssetBundleDownloadOperation : public AssetBundleLoadOperation
{
public:
    explicit AssetBundleDownloadOperation(std::string name) : assetBundleName(std::move(name)) {}

    const std::string assetBundleName;
    Ref<Bundle> assetBundle;   // none when there is an error
    std::string error;
    virtual std::string GetSourceURL() const = 0;

    bool IsDone() const override { return m_isDone; }
    bool Update() override;

protected:
    virtual bool DownloadIsDone() const = 0;
    virtual void FinishDownload() = 0;

private:
    bool m_isDone = false;
};

/// Opens a bundle from a local file.
class AssetBundleDownloadFileOperation final : public AssetBundleDownloadOperation
{
public:
    AssetBundleDownloadFileOperation(std::string name, std::string file);
    std::string GetSourceURL() const override { return m_file; }

private:
    bool DownloadIsDone() const override { return m_opening.IsDone(); }
    void FinishDownload() override;

    std::string m_file;
    BundleOpening m_opening;
};

/// Downloads a bundle. With a hash the downloaded file is cached, so the next load needs no request.
class AssetBundleDownloadWebRequestOperation final : public AssetBundleDownloadOperation
{
public:
    AssetBundleDownloadWebRequestOperation(std::string name, std::string url, const std::string& hash);
    /// Returns the file in which the bundle with this hash is cached.
    static std::filesystem::path CacheFileOf(const std::string& hash);
    std::string GetSourceURL() const override { return m_url; }

private:
    bool DownloadIsDone() const override { return !m_call || m_call->IsDone(); }
    void FinishDownload() override;

    std::string m_url;
    std::filesystem::path m_file;
    std::optional<WebCall> m_call;   // none for a cached file
};

/// An operation whose result is an asset.
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation
{
public:
    /// Returns null while loading, for a missing asset, and for one that is no T.
    template<class T> Ref<T> GetAsset() const { return LoadedAsset().template As<T>(); }

protected:
    virtual Ref<Asset> LoadedAsset() const = 0;
};

/// Loads something from a bundle. It finishes without a result when the bundle or a dependency can't be loaded.
template<class Base> class AssetBundleContentOperation : public Base
{
public:
    explicit AssetBundleContentOperation(std::string bundle) : m_bundle(std::move(bundle)) {}
    bool Update() override;
    bool IsDone() const override { return m_hasNoBundle || (m_hasBegun && IsLoaded()); }

protected:
    virtual void Begin(const Ref<Bundle>& bundle) = 0;
    virtual bool IsLoaded() const = 0;

    bool m_hasNoBundle = false;

private:
    std::string m_bundle;
    bool m_hasBegun = false;
};

/// Loads a scene, in place of the active one or in addition to it.
class AssetBundleLoadLevelOperation final : public AssetBundleContentOperation<AssetBundleLoadOperation>
{
public:
    AssetBundleLoadLevelOperation(std::string bundle, std::string level, bool isAdditive)
        : AssetBundleContentOperation(std::move(bundle)),
          m_level(std::move(level)),
          m_isAdditive(isAdditive)
    {
    }
    /// After a failure the active scene stays.
    bool HasFailed() const { return m_hasNoBundle || m_load.HasFailed(); }

private:
    void Begin(const Ref<Bundle>& bundle) override { m_load = bundle->LoadScene(m_level, m_isAdditive); }
    bool IsLoaded() const override { return m_load.IsDone(); }

    std::string m_level;
    bool m_isAdditive;
    SceneLoad m_load;
};

/// Loads an asset from a bundle.
class AssetBundleLoadAssetOperationFull final : public AssetBundleContentOperation<AssetBundleLoadAssetOperation>
{
public:
    AssetBundleLoadAssetOperationFull(std::string bundle, std::string asset)
        : AssetBundleContentOperation(std::move(bundle)),
          m_asset(std::move(asset))
    {
    }

private:
    Ref<Asset> LoadedAsset() const override { return m_loading.Result<Asset>(); }
    void Begin(const Ref<Bundle>& bundle) override { m_loading = bundle->LoadAsync(m_asset); }
    bool IsLoaded() const override { return m_loading.IsDone(); }

    std::string m_asset;
    AssetLoading m_loading;
};

/// Loads the manifest of all bundles and hands it to the manager.
class AssetBundleLoadManifestOperation final : public AssetBundleContentOperation<AssetBundleLoadOperation>
{
public:
    using AssetBundleContentOperation::AssetBundleContentOperation;

private:
    void Begin(const Ref<Bundle>& bundle) override;
    bool IsLoaded() const override { return true; }
};
}
