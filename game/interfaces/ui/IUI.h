#pragma once

#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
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

/// The bridge between services and windows. Messages of services become events of the interface and the other way
/// round; services that want to hear the interface subscribe here. It also keeps what all screens share: the vehicle,
/// the slot and the consumable that the player is looking at.
class IUI : public virtual ISender, public virtual ISubscriber
{
public:
    virtual float PCResolutionFactor() const = 0;
    virtual float CanvasCoefficient() const = 0;   // canvas units per pixel
    virtual bool IsSteam() const = 0;
    virtual bool IsCameraLocked() const = 0;   // the hangar's camera
    virtual void SetIsCameraLocked(bool locked) = 0;
    virtual bool CriticalTime() const = 0;
    virtual void SetCriticalTime(bool critical) = 0;
    virtual engine::Ref<engine::Canvas> Canvas() const = 0;   // scales itself to the screen
    virtual engine::Ref<engine::LayoutRect> CanvasRect() const = 0;
    virtual bool PCScale() const = 0;   // smaller controls, for a desktop
    virtual void SetPCScale(bool scaled) = 0;

    virtual const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const = 0;
    virtual int SaleMinTime() const = 0;   // seconds until the nearest sale ends; 0 when none runs
    virtual bool DataExists() const = 0;

    /// The vehicle in the hangar. The one that fights is CurrentBattleUnit.
    virtual engine::Ref<IUIUnit> CurrentUnit() const = 0;
    virtual std::vector<engine::Ref<IUIModule>> UnitModules() const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> CTCParameters() const = 0;   // of the consumable shown in the shop
    virtual engine::Ref<IUIConsumable> CurrentTemplateConsumable() const = 0;   // the shop's
    virtual engine::Ref<IUIConsumable> CurrentUnitConsumable() const = 0;   // the same one on the vehicle
    virtual const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const = 0;
    virtual engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const = 0;
    virtual engine::Ref<IUnitBehaviour> CurrentBattleUnit() const = 0;

    // Slots are numbered through all types (the common number) and within their type (the index).
    virtual int CurrentSlotIndex() const = 0;
    virtual int CurrentSlotID() const = 0;
    virtual void SetCurrentSlotID(int id) = 0;
    virtual ConsumableSlotType CurrentSlotType() const = 0;
    virtual int CurrentSlotTypeGroupIndex() const = 0;   // -1: no such type
    virtual int CurrentSlotGroupSlotsCount() const = 0;
    virtual const std::vector<int>& ConsumablesSlotGroupStartIndex() const = 0;   // common numbers
    virtual int CurrentSlotGroupStartIndex() const = 0;

    virtual int ShopConsumableID() const = 0;
    virtual void SetShopConsumableID(int id) = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> Consumables() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const = 0;
    virtual engine::Ref<ICrew> CurrentUnitCrew() const = 0;   // always none
    virtual std::vector<engine::Ref<IUIUnit>> Units() const = 0;
    virtual engine::Colour ColorPos() const = 0;   // of a better parameter
    virtual engine::Colour ColorNeg() const = 0;

    virtual void EnableListener(bool enable) = 0;   // the interface's ear; a scene's camera brings its own
    virtual engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const = 0;   // from the lower left
    virtual void AddDebug(const std::string& text) = 0;
    virtual void SetData(engine::Ref<NIMBOHangarData> data) = 0;   // by the scene's data holder

    virtual engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const = 0;
    virtual engine::Ref<IUIConsumable> GetUnitConsumable(int id) const = 0;
    virtual bool UnitConsumablesContains(int id) const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const = 0;
    virtual engine::Ref<IUIUnit> GetUnit(int id) const = 0;
    virtual engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const = 0;
};
}
