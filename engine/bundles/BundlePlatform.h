#pragma once

namespace engine
{
enum class RuntimePlatform
{
    Other,
    MacOS,
    Windows,
    IOS,
    Android,
    Linux,
    WebGL,
    WindowsStore,   // on any processor
};

/// Returns the name of the platform's folder on content servers, which is also that of its manifest bundle. It is empty
/// for a platform without bundles.
constexpr const char* GetPlatformForAssetBundles(RuntimePlatform platform)
{
    constexpr const char* names[] = {"", "OSX", "Windows", "iOS", "Android", "Linux", "WebGL", "WSAPlayer"};
    return names[static_cast<int>(platform)];
}

/// The platform name of this build.
inline constexpr const char* bundlePlatform = GetPlatformForAssetBundles(RuntimePlatform::Linux);
}
