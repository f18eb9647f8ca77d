#pragma once

#include "engine/base/maths/Math.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/StaticType.h"
#include "game/ui/framework/items/ItemUI.h"

namespace KV::UI
{
/// A panel outside the window system that subscribes to the scene's services. It starts hidden.
class Window : public ItemUI, public virtual ISubscriber
{
public:
    virtual void Show(bool show);

    std::string Description() const override { return "[Window]" + Here().Name; }
    void SetDescription(const std::string& name) { Here().Name = name; }
    virtual void Subscribe();   // to the static senders
    void Reaction(Message message, engine::Params& parameters) override {}
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    std::vector<StaticType> m_staticSenders;
    engine::Vec2 m_anchoredPosition;   // applied by Show
};
}
