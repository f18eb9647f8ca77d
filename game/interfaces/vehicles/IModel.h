#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class ICamouflage;
class IConsumable;
class IDecal;
enum class FXLocation : int;

/// A vehicle's model in the hangar, with what the vehicle wears and what is tried on. Setting a current item does not
/// repaint, Refresh does. The id -1 tries on the vehicle's own item.
class IModel
{
public:
    virtual ~IModel() = default;

    virtual engine::Ref<ICamouflage> CurrentCamouflage() const = 0;
    virtual void SetCurrentCamouflage(engine::Ref<ICamouflage> camouflage) = 0;
    virtual engine::Ref<IDecal> CurrentDecal() const = 0;
    virtual void SetCurrentDecal(engine::Ref<IDecal> decal) = 0;
    virtual engine::Ref<IConsumable> CurrentVisualModule() const = 0;
    virtual void SetCurrentVisualModule(engine::Ref<IConsumable> module) = 0;
    virtual engine::Ref<IConsumable> CurrentWheels() const = 0;
    virtual void SetCurrentWheels(engine::Ref<IConsumable> wheels) = 0;
    virtual engine::Ref<ICamouflage> PreviewCamouflage() const = 0;
    virtual void SetPreviewCamouflage(engine::Ref<ICamouflage> camouflage) = 0;
    virtual engine::Ref<IDecal> PreviewDecal() const = 0;
    virtual void SetPreviewDecal(engine::Ref<IDecal> decal) = 0;
    virtual engine::SceneObject& Transform() const = 0;
    virtual void SetActive(bool active) = 0;
    virtual void Refresh() = 0;
    virtual void Reset() = 0;
    virtual void TryOnCamouflage(engine::Ref<ICamouflage> camo, FXLocation camoType) = 0;
    virtual void TryOnDecal(engine::Ref<IDecal> decal) = 0;
    virtual void EndCamouflageTrialWith(engine::Ref<ICamouflage> camo) = 0;
    virtual void TryOnCamouflage(int id, FXLocation camoType) = 0;
    virtual void TryOnDecal(int id) = 0;
    virtual void TryOnVisualModule(int id) = 0;
    virtual void TryOnWheels(int id) = 0;
};
}
