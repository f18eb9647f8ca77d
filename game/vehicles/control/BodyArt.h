#pragma once

namespace KV
{
class IMainData;
class IUnitBehaviour;
enum class FXLocation : int;

/// Shows the camouflage, decal, wheels and visual module of a battle vehicle.
void ApplyBodyArt(const IUnitBehaviour& vehicle, const IMainData& mainData, FXLocation location);
}
