#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Math.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Canvas;
class LayoutRect;
class Sprite;
}

namespace KV
{
class IIndicator;
class IMainCamera;
class IUIConsumable;
class IUIFullScreenSale;
class IUIModule;
class IUIParameter;
class IUIUnit;
class IUnitBehaviour;
class NIMBOHangarData;
enum class ConsumableSlotType : int;
enum class KELWindow : int;

/// A vehicle's crew. No vehicle has one.
class ICrew
{
public:
    virtual ~ICrew() = default;

    virtual float Progress() const = 0;   // 0..1
};

/// The bridge between services and windows. It converts the services' bus messages to UI events and back; services
/// subscribe here to receive the UI's events. It also holds the state that screens share: the current vehicle, slot and
/// consumable.
class IUI : public virtual ISender, public virtual ISubscriber
{
public:
    virtual float PCResolutionFactor() const = 0;
    virtual float CanvasCoefficient() const = 0;   // canvas units per pixel
    virtual bool IsSteam() const = 0;
    virtual bool IsCameraLocked() const = 0;   // locks the hangar camera
    virtual void SetIsCameraLocked(bool locked) = 0;
    virtual bool CriticalTime() const = 0;
    virtual void SetCriticalTime(bool critical) = 0;
    virtual engine::Ref<engine::Canvas> Canvas() const = 0;   // the canvas, which is also its own scaler
    virtual engine::Ref<engine::LayoutRect> CanvasRect() const = 0;
    virtual bool PCScale() const = 0;   // whether the smaller desktop scale is applied
    virtual void SetPCScale(bool scaled) = 0;

    virtual const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const = 0;
    virtual int SaleMinTime() const = 0;   // seconds until the nearest sale ends; 0 when none runs
    virtual bool DataExists() const = 0;

    /// Returns the vehicle shown in the hangar. For the one in battle, see CurrentBattleUnit.
    virtual engine::Ref<IUIUnit> CurrentUnit() const = 0;
    virtual std::vector<engine::Ref<IUIModule>> UnitModules() const = 0;
    /// The parameters of the current template consumable.
    virtual std::vector<engine::Ref<IUIParameter>> CTCParameters() const = 0;
    virtual engine::Ref<IUIConsumable> CurrentTemplateConsumable() const = 0;   // the consumable shown in the shop
    /// The same consumable on the current vehicle.
    virtual engine::Ref<IUIConsumable> CurrentUnitConsumable() const = 0;
    virtual const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const = 0;
    virtual engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const = 0;
    virtual engine::Ref<IUnitBehaviour> CurrentBattleUnit() const = 0;

    // A slot has a unique id, and an index that counts from 0 within its type (see SlotTable).
    virtual int CurrentSlotIndex() const = 0;
    virtual int CurrentSlotID() const = 0;
    virtual void SetCurrentSlotID(int id) = 0;
    virtual ConsumableSlotType CurrentSlotType() const = 0;
    virtual int CurrentSlotTypeGroupIndex() const = 0;   // -1 when the type has no group
    virtual int CurrentSlotGroupSlotsCount() const = 0;
    /// Returns how many slots the types before each type have together.
    virtual const std::vector<int>& ConsumablesSlotGroupStartIndex() const = 0;
    virtual int CurrentSlotGroupStartIndex() const = 0;

    virtual int ShopConsumableID() const = 0;
    virtual void SetShopConsumableID(int id) = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> Consumables() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const = 0;
    virtual engine::Ref<ICrew> CurrentUnitCrew() const = 0;   // always none
    virtual std::vector<engine::Ref<IUIUnit>> Units() const = 0;
    virtual engine::Colour ColorPos() const = 0;   // the colour of an improved parameter
    virtual engine::Colour ColorNeg() const = 0;

    virtual void EnableListener(bool enable) = 0;   // switches the UI's sound listener; scene cameras have their own
    /// Returns canvas units from the lower left corner.
    virtual engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const = 0;
    virtual void AddDebug(const std::string& text) = 0;
    virtual void SetData(engine::Ref<NIMBOHangarData> data) = 0;   // called by the scene's data holder

    virtual engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const = 0;
    virtual engine::Ref<IUIConsumable> GetUnitConsumable(int id) const = 0;
    virtual bool UnitConsumablesContains(int id) const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const = 0;
    virtual engine::Ref<IUIUnit> GetUnit(int id) const = 0;
    virtual engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const = 0;
};
}
