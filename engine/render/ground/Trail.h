#pragma once

#include "engine/render/Billboard.h"
#include "engine/scene/Component.h"

#include <deque>

namespace engine
{
/// A ribbon along the path that the object has travelled.
class Trail final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepLate() override;
    void StepDeactivate() override;

    void Clear() { m_places.clear(); }
    void AddSprites(BillboardList& sprites) const;

private:
    struct Place
    {
        Vec3 place;
        double time;
    };

    float m_time = 0.2f;   // seconds that it lasts
    float m_width = 0.1f;
    Colour m_colour = Colour::White;
    bool m_isLight = true;
    std::deque<Place> m_places;   // the newest last
};
}
