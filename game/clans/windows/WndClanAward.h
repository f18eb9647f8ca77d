#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Clip;
}

namespace KV
{
class IUIClanAward;

/// Tells what a tournament week brought the clan: a prize for its place, or another league.
class WndClanAward final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void ShowPrize();
    void ShowLeagueChange();
    void SetSprite(const std::string& widget, const std::string& prefix, int number);
    engine::Colour ColorOf(int league) const;

    // Parts of the template
    engine::Ref<VNController> m_top;
    std::vector<engine::Colour> m_colors;   // of the leagues, from the highest one on
    engine::Ref<engine::Clip> m_plankMaskR;   // may be none
    engine::Ref<engine::Clip> m_leagueMaskR;

    engine::Ref<IUIClanAward> m_content;
    std::string m_id;   // of the notification
};
}
