/*
 * Gives collections, hangar and battle code one set of calls for an item, whichever kind it is.
 * Consumables files items by id and slot and searches them by slot type. The definition, hangar
 * and battle interfaces derive from it virtually, so a class that implements two of them still has
 * a single IConsumable base. A static_cast cannot go down from a virtual base, so reaching one of
 * those interfaces takes a runtime cast.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV::UnitsDB
{
class IBuff;
class IConsumable;
class Unit;
}

namespace KV
{
class Clamper;
class CurrencyValue;
class IConsumableEntity;
class IUIParameter;
class IUnitHangar;
class Settings;
// Naming the underlying type lets these enums be returned by value without their headers. It must
// match the type in each definition.
enum class ConsumableSlotType : int;
enum class ConsumableType : int;
enum class CritZoneType : int;
enum class ImpactType : int;
enum class Setting : int;
enum class Status : int;

/// Anything that a vehicle carries besides its modules: shells, kits, equipment, camouflages. Implemented by both
/// definitions and owned items. The game server's record of it is UnitsDB::IConsumable.
class IConsumable
{
public:
    virtual ~IConsumable() = default;

    virtual engine::Ref<UnitsDB::IConsumable> Consumable() const = 0;
    virtual int ID() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string Description() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual engine::Ref<engine::Sprite> SpritePreview() const = 0;
    virtual bool HasCamoTypes() const = 0;
    virtual KV::Status Status() const = 0;
    virtual ConsumableType Type() const = 0;
    virtual KV::ImpactType ImpactType() const = 0;
    virtual std::vector<CritZoneType> CritZoneTypes() const = 0;
    // The object can be shared: after Consumables::ApplyParams, items of two collections hold the
    // same one, so a change made through one item shows in the other.
    virtual engine::Ref<Clamper> Amount() const = 0;
    virtual void SetAmount(engine::Ref<Clamper> amount) = 0;
    virtual int SlotID() const = 0;   // -1 when it is in no slot
    virtual void SetSlotID(int id) = 0;
    virtual bool IsGolden() const = 0;
    virtual bool IsHidden() const = 0;
    virtual bool IsActive() const = 0;
    virtual ConsumableSlotType SlotType() const = 0;
    /// The vehicles that it fits; empty means all.
    virtual const std::vector<engine::Ref<UnitsDB::Unit>>& Units() const = 0;
    // Gives write access even through a const item, so a caller that only wants to read must not
    // modify the result.
    virtual KV::Settings& Settings() const = 0;
    virtual engine::Ref<Clamper> CoolDown() const = 0;
    virtual engine::Ref<Clamper> ActiveTime() const = 0;
    virtual const std::vector<engine::Ref<UnitsDB::IBuff>>& DestroyBuffs() const = 0;
    virtual const std::vector<engine::Ref<UnitsDB::IBuff>>& BlockingBuffs() const = 0;

    virtual void Init(engine::Ref<IConsumableEntity> definition) = 0;
    virtual void ChangeAmount(int delta, bool replace) = 0;
    virtual void Load(int unitID) = 0;
    virtual engine::Ref<KV::Settings> GetDeltas(const IUnitHangar& vehicle) const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> GetAppliedDeltas(const IUnitHangar& vehicle) const = 0;
    virtual engine::Ref<Clamper> GetDelta(Setting parameter, const Clamper& original) const = 0;
    virtual float GetUnDelta(Setting parameter, const Clamper& current, bool originalValue) const = 0;
    virtual void Reset() = 0;
    virtual void Refresh() = 0;
    virtual void SetUnit(engine::Ref<IUnitHangar> vehicle) = 0;
    virtual engine::Ref<engine::Sprite> GetSpritePreview(int camoType) const = 0;
    virtual engine::Ref<CurrencyValue> GetPrice(const IUnitHangar& vehicle, bool sell, bool baseValue) const = 0;
    // Test for -666 before comparing: against it, even an amount of 0 would look like too many.
    virtual int GetLimit(int unitID) const = 0;   // the most that the vehicle may carry; -666 when unknown
    virtual void SetAmountLimit(int unitID, int limit) = 0;
    virtual void SetDeathTime(int time) = 0;   // Unix seconds
};
}
