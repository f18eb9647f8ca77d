#pragma once

#include "engine/base/text/Json.h"

#include <filesystem>

// A game of 200 vehicles and 300 consumables that fit all of them.

constexpr int largeVehicles = 200;
constexpr int largeConsumables = 300;

/// The server's own options, with entries like its own.
std::string LargeOptions();
/// A profile that owns every vehicle, with five items on each.
engine::Json LargeProfile();
/// Vehicles and consumables as the client's own files describe them, one for each entry of the catalogue.
void WriteLargeAssets(
    const std::filesystem::path& folder, const char* vehicles = "Vehicles", const char* consumables = "Consumables");
