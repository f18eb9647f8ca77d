#pragma once

#include "engine/resources/Resources.h"

#include <map>
#include <memory>

namespace engine
{
class Bundle;
class SceneLoad;

/// A bundle that is being opened.
class BundleOpening
{
public:
    bool IsDone() const;
    Ref<Bundle> Result() const;   // none when the file is no bundle

private:
    friend class Bundle;
    struct State;
    std::shared_ptr<State> m_state;
};

/// An asset that is being loaded from a bundle.
class AssetLoading
{
public:
    bool IsDone() const { return m_state->isDone; }
    template<class T> Ref<T> Result() const { return m_state->asset.template As<T>(); }

private:
    friend class Bundle;
    struct State
    {
        bool isDone = false;
        Ref<Asset> asset;
    };
    std::shared_ptr<State> m_state = std::make_shared<State>();
};

/// A zip archive, or a folder, with assets and scenes. Asset names count in any letter case; one without "/" also
/// matches the last part of a longer one.
class Bundle final : public Object
{
public:
    explicit Bundle(std::string file);
    ~Bundle() override;

    /// Returns null when the file is no bundle. Opening a file again returns the same bundle.
    static Ref<Bundle> Open(const std::string& file);
    /// Reads the file on a background thread.
    static BundleOpening OpenAsync(const std::string& file);

    Ref<Asset> Load(const std::string& name);
    /// Loads the asset in a later frame. The result is null when it is missing.
    AssetLoading LoadAsync(const std::string& name);
    bool Has(const std::string& name) const { return !PathOf(name).empty(); }
    /// Returns a file's raw content.
    std::optional<std::string> Read(const std::string& fileName) const;
    /// Returns the path of a scene's file, or an empty text.
    std::string SceneFile(const std::string& name) const;
    /// Requests one of its scenes, in place of the active one or in addition to it. The name may be in any letter case.
    SceneLoad LoadScene(const std::string& name, bool isAdditive = false) const;

    /// Frees the assets that were loaded from it. Refs to them become null.
    void UnloadAssets();
    /// Unmounts the archive. Assets in use stay loaded.
    void Close();

private:
    void Index(const std::string& folder);
    std::string PathOf(const std::string& name) const;

    std::string m_file;
    std::string m_root;   // its mount point
    std::map<std::string, std::string> m_assets;   // lower-case name to path, both below the root and without ending
    std::map<std::string, std::string> m_scenes;   // lower-case name to file
};
}
