/*
 * Carries one parameter's value and its changes, together with the properties of a UI item. The
 * constructor sets the parameter side, and of its deltas only DeltaValue can be changed later. The
 * item side consists of public fields that callers fill directly.
 */
#pragma once

#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/link/Status.h"

namespace KV
{
class UIParameter final : public engine::Object, public virtual IUIParameter
{
public:
    UIParameter() = default;
    /// Keeps a copy of the value.
    UIParameter(const Clamper& value, float deltaValue, float deltaPercent, float origDeltaValue, Setting parameterName)
        : m_value(engine::New<Clamper>(value)),
          m_deltaValue(deltaValue),
          m_deltaPercent(deltaPercent),
          m_origDeltaValue(origDeltaValue),
          m_parameterName(parameterName)
    {
    }

    // Gives the object's own Clamper, so changes made through it show here. It is null after
    // default construction.
    engine::Ref<Clamper> Value() const override { return m_value; }
    float DeltaValue() const override { return m_deltaValue; }
    // Leaves DeltaPercent and OrigDeltaValue as they were.
    void SetDeltaValue(float delta) override { m_deltaValue = delta; }
    float OrigDeltaValue() const override { return m_origDeltaValue; }
    float DeltaPercent() const override { return m_deltaPercent; }
    Setting ParameterName() const override { return m_parameterName; }

    int ID() const override { return id; }
    std::string Name() const override { return name; }
    engine::Ref<engine::Sprite> Sprite() const override { return sprite; }
    // The type needs its namespace, because this method's name hides it inside the class.
    KV::Status Status() const override { return status; }

    // The IUIItem properties, empty until a caller sets them
    int id = 0;
    std::string name;
    engine::Ref<engine::Sprite> sprite;
    KV::Status status{};

private:
    engine::Ref<Clamper> m_value;
    float m_deltaValue = 0;
    float m_deltaPercent = 0;
    float m_origDeltaValue = 0;
    Setting m_parameterName{};
};
}
