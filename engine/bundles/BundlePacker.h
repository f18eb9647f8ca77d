#pragma once

#include <filesystem>

namespace engine
{
/// The platform whose bundles these are: the name of the bundle with the manifest, and of the folder on servers.
inline constexpr const char* bundlePlatform = "Linux";

/// Packs each bundle's folder into an archive and writes the manifests. The same content always gives the same bytes,
/// so that nothing is downloaded twice. Throws when it can't write.
void PackBundles(const std::filesystem::path& content, const std::filesystem::path& output);
/// The hash by which the manifest knows a bundle's file. Empty when there is no such file.
std::string BundleHash(const std::filesystem::path& file);
}
