#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClan;

/// A clan's line in the standings of its league.
class ClanRatingLine final : public VNController
{
public:
    engine::Ref<IUIClan> Content() const { return m_content; }
    void UpdateUI();

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    std::vector<engine::Colour> m_colors;   // of places 1 to 3, then of all others

    engine::Ref<IUIClan> m_content;
    int m_place = -1;
};
}
