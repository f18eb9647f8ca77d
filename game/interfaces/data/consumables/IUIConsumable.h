/*
 * Offers windows the display data of a consumable, such as sprites, prices, timers and parameters,
 * on top of IUIItemBottom. It does not derive from IConsumable but repeats many of its signatures
 * and those of IConsumableEntity. A class that implements them together can answer both with one
 * override, as long as the signatures stay identical.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItemBottom.h"

namespace engine
{
class Sprite;
}

namespace KV::UnitsDB
{
class IConsumable;
class Unit;
}

namespace KV
{
class Clamper;
class CurrencyValue;
class IUIParameter;
class IUnitHangar;
enum class ConsumableSlotType : int;
enum class Setting : int;

/// A consumable as the windows show it.
class IUIConsumable : public virtual IUIItemBottom
{
public:
    virtual engine::Ref<UnitsDB::IConsumable> Consumable() const = 0;
    virtual engine::Ref<engine::Sprite> SpritePreview() const = 0;
    virtual bool HasCamoTypes() const = 0;
    virtual int SlotID() const = 0;
    virtual ConsumableSlotType SlotType() const = 0;
    virtual engine::Ref<Clamper> Amount() const = 0;
    virtual std::string Duration() const = 0;
    virtual const std::vector<engine::Ref<UnitsDB::Unit>>& Units() const = 0;
    virtual bool IsVip() const = 0;
    virtual bool IsActive() const = 0;
    // Returned by value, so store the list before iterating: begin and end taken from two calls
    // would belong to different vectors.
    virtual std::vector<engine::Ref<IUIParameter>> UIParameters() const = 0;
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<CurrencyValue> SellPrice() const = 0;
    virtual engine::Ref<CurrencyValue> BasePrice() const = 0;
    virtual std::string Description() const = 0;
    virtual int LifeTime() const = 0;
    virtual int DeathTime() const = 0;
    virtual engine::Ref<Clamper> CoolDown() const = 0;
    virtual engine::Ref<Clamper> ActiveTime() const = 0;

    virtual engine::Ref<CurrencyValue> GetPrice(const IUnitHangar& vehicle, bool sell, bool baseValue) const = 0;
    virtual engine::Ref<IUIParameter> GetParameter(Setting parameter) const = 0;
    virtual engine::Ref<Clamper> GetRealDamage(const IUnitHangar& vehicle) const = 0;
    virtual engine::Ref<engine::Sprite> GetSpritePreview(int camoType) const = 0;
    // In a class that is also an IConsumable, one override serves both, so -666 for an unknown
    // limit can arrive here too.
    virtual int GetLimit(int unitID) const = 0;
};
}
