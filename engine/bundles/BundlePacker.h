#pragma once

#include "engine/bundles/BundlePlatform.h"

#include <filesystem>

namespace engine
{
/// Of all bundles and manifests of a server together: a hundred times as much as the game has. It loads no more.
inline constexpr int64_t mostBundleBytes = 32 << 20;

/// Packs each bundle's folder into an archive and writes the manifests. The same content always gives the same bytes,
/// so that nothing is downloaded twice. Throws when it can't write, and when the game wouldn't load the bundles.
void PackBundles(const std::filesystem::path& content, const std::filesystem::path& output);
/// Returns the hash that the manifest lists for a bundle's file. It is empty when there is no such file.
std::string BundleHash(const std::filesystem::path& file);

/// Whether a bundle, or a file in it, can have this name: it leads to a place below a folder.
bool IsFileName(std::string_view name);
/// Whether the packer can have written this archive. One with links, odd names or compressed files may keep its reader
/// busy for ever, or fill the memory.
bool IsPacked(std::string_view archive);
}
