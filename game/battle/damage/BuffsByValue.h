#pragma once

#include "game/core/values/Setting.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class Clamper;
class IBuffController;
class IBuffDispatcher;

/// Buffs that a vehicle has while the health of a crit zone is at or below a threshold.
class BuffsByValue
{
public:
    Setting ParamName() const { return m_paramName; }
    float ParamValue() const { return m_paramValue; }   // the threshold, as a share of the zone's health
    const std::vector<int>& Buffs() const { return m_buffs; }

    void Check(const Clamper& hp, IBuffController& unit, IBuffDispatcher& dispatcher, int performer);
    void Reset() { m_isActive = false; }

    void Fields(engine::FieldList& fields);

private:
    void Start(IBuffController& unit, IBuffDispatcher& dispatcher, int performer) const;
    void Stop(IBuffController& unit, IBuffDispatcher& dispatcher) const;

    Setting m_paramName = Setting::None;
    float m_paramValue = 0;
    std::vector<int> m_buffs;
    bool m_isActive = false;
};
}
