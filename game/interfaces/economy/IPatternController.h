#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class ICamouflage;
class IConsumable;
class IDecal;
enum class ConsumableSlotType : int;
enum class FXLocation : int;

/// Dresses a vehicle model: camouflage, decal, visual module, wheels. The parts are all there; it shows the right ones.
class IPatternController
{
public:
    virtual ~IPatternController() = default;

    /// The kind is VisualModules or Wheels. None shows the stock part.
    virtual void SetupModule(ConsumableSlotType kind, engine::Ref<IConsumable> module) = 0;
    virtual void ResetModule(ConsumableSlotType kind) = 0;
    virtual void DrawCamouflage(engine::Ref<ICamouflage> camouflage, FXLocation camoType) = 0;
    virtual void DrawDecal(engine::Ref<IDecal> decal) = 0;
    virtual void ResetCamouflageTexture() = 0;
    virtual void ResetDecal() = 0;
    /// Shows a dark spot below the vehicle if real shadows are off. Only the first call has an effect.
    virtual void SetShadowPlane() = 0;
};
}
