/*
 * Declares the component behind IModel, which keeps two sets of items: the worn ones, called
 * current, and those on trial, called preview. The setters only store a reference; painting
 * happens in the TryOn and EndTrial methods, in Refresh and in Reset. After changing a current
 * item, a caller therefore needs Refresh to see it on the vehicle.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/vehicles/IModel.h"

namespace KV
{
class IMainData;
class IPatternController;

/// Remembers what the vehicle wears and what is tried on, and has the kit painter on its object paint it.
class Model final : public engine::Component, public virtual IModel
{
public:
    void StepCreate() override;

    engine::Ref<ICamouflage> CurrentCamouflage() const override { return m_currentCamouflage; }
    void SetCurrentCamouflage(engine::Ref<ICamouflage> camouflage) override { m_currentCamouflage = camouflage; }
    engine::Ref<IDecal> CurrentDecal() const override { return m_currentDecal; }
    void SetCurrentDecal(engine::Ref<IDecal> decal) override { m_currentDecal = decal; }
    engine::Ref<IConsumable> CurrentVisualModule() const override { return m_currentVisualModule; }
    void SetCurrentVisualModule(engine::Ref<IConsumable> module) override { m_currentVisualModule = module; }
    engine::Ref<IConsumable> CurrentWheels() const override { return m_currentWheels; }
    void SetCurrentWheels(engine::Ref<IConsumable> wheels) override { m_currentWheels = wheels; }
    engine::Ref<ICamouflage> PreviewCamouflage() const override { return m_previewCamouflage; }
    void SetPreviewCamouflage(engine::Ref<ICamouflage> camouflage) override { m_previewCamouflage = camouflage; }
    engine::Ref<IDecal> PreviewDecal() const override { return m_previewDecal; }
    void SetPreviewDecal(engine::Ref<IDecal> decal) override { m_previewDecal = decal; }
    engine::Ref<IConsumable> PreviewVisualModule() const { return m_previewVisualModule; }
    void SetPreviewVisualModule(engine::Ref<IConsumable> module) { m_previewVisualModule = module; }
    engine::Ref<IConsumable> PreviewWheels() const { return m_previewWheels; }
    void SetPreviewWheels(engine::Ref<IConsumable> wheels) { m_previewWheels = wheels; }
    // The hangar's camera starts from this object to find HangarVehicleCamParams and the children
    // under "CamLookPoints".
    engine::SceneObject& Transform() const override { return Here(); }

    void SetActive(bool active) override;
    // Paints the worn items again, which ends a trial on screen.
    void Refresh() override;
    // Takes off the worn items too, not just those on trial.
    void Reset() override;

    void TryOnCamouflage(engine::Ref<ICamouflage> camo, FXLocation camoType) override;
    // The id -1 stands for the worn item, here and in the other overloads with an id.
    void TryOnCamouflage(int id, FXLocation camoType) override;
    // Paints the given camouflage as Grass, or clears the texture without one. Neither the worn
    // nor the preview reference changes.
    void EndCamouflageTrialWith(engine::Ref<ICamouflage> camo) override;
    void TryOnDecal(engine::Ref<IDecal> decal) override;
    void TryOnDecal(int id) override;
    void EndDecalTrialWith(engine::Ref<IDecal> decal);
    void TryOnVisualModule(engine::Ref<IConsumable> module);
    void TryOnVisualModule(int id) override;
    void TryOnWheels(engine::Ref<IConsumable> wheels);
    void TryOnWheels(int id) override;

private:
    // Grass when no camouflage is worn.
    FXLocation CurrentCamouflageType() const;

    // Taken from the same object in StepCreate; the methods that paint use it unchecked, so they
    // must not run earlier.
    engine::Ref<IPatternController> m_patternController;
    engine::Ref<ICamouflage> m_previewCamouflage;
    engine::Ref<IDecal> m_previewDecal;
    engine::Ref<IConsumable> m_previewVisualModule;
    engine::Ref<IConsumable> m_previewWheels;
    // What Refresh paints; empty until a setter fills it.
    engine::Ref<ICamouflage> m_currentCamouflage;
    engine::Ref<IDecal> m_currentDecal;
    engine::Ref<IConsumable> m_currentVisualModule;
    engine::Ref<IConsumable> m_currentWheels;

    engine::Injected<IMainData> m_mainData;
};
}
