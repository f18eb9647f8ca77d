#pragma once

#include "engine/base/text/Json.h"
#include "engine/bundles/AssetBundleManager.h"
#include "tests/GameTest.h"
#include "tests/WaitFor.h"

/// The game with some of its own bundles.
class BundlesTest : public GameTest
{
protected:
    /// Copies shipped bundles for the test, which may change them. Call it before SetUp.
    void Use(std::initializer_list<std::string> bundles)
    {
        engine::Json manifest = engine::Json::Object();
        for (const std::string& bundle : bundles)
        {
            manifest.Set(bundle, engine::Json::Object({{"hash", bundle}}));
            std::filesystem::create_directories(folder / "store/Linux" / bundle);
            std::filesystem::copy(
                "content/bundles/" + bundle, folder / "store/Linux" / bundle, std::filesystem::copy_options::recursive);
        }
        Write("../store/Linux/Linux/AssetBundleManifest.json", manifest.Write());
    }
    /// Copies a file or folder of the shipped content.
    void UseContent(const std::string& path)
    {
        std::filesystem::path to = folder / "content" / path;
        std::filesystem::create_directories(to.parent_path());
        std::filesystem::copy("content/" + path, to);
    }
    void UseResource(const std::string& path) { UseContent("resources/" + path); }

    void SetUp() override
    {
        GameTest::SetUp();
        engine::AssetBundleManager::SetSourceAssetBundleURL(folder / "store");
        engine::AssetBundleManager::Initialize();
        RunUntil([] { return bool(engine::AssetBundleManager::AssetBundleManifestObject()); });
    }

    /// Runs frames until the condition holds. Real time passes too, since bundles are read on another thread.
    void RunUntil(const std::function<bool()>& isDone)
    {
        EXPECT_TRUE(WaitFor(isDone, [&] { Frame(0.001); }));
    }
};
