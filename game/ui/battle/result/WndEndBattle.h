#pragma once

#include "engine/scene/Tween.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
}

namespace KV
{
class IUIEndBattle;
enum class EndReason : int;

/// Shown over the scene when the battle is over: the result, kills and experience counting up, and a row of stars. The
/// button to the hangar wakes when the last star has landed.
class WndEndBattle final : public VNController
{
public:
    int Exp() const { return m_exp; }
    int Kills() const { return m_kills; }
    int Place() const { return m_place; }
    void SetExp(int exp);
    void SetKills(int kills);
    void SetPlace(int place);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnViewMouseDown(const KELViewEventArgs& e) override {}

private:
    void FitToScreen();
    void ShowResult(BattleResult result);
    void ShowReason(EndReason reason);
    void StartCounters();
    /// From the middle outwards: left, right, left, right.
    std::vector<engine::Ref<engine::Image>> CreateAwards();
    void AnimateAwards(BattleResult result);
    float AwardsMiddle() const;

    engine::Tween SlideOut(engine::Image& award, float delay);
    void Stamp(engine::Image& award, float delay);
    engine::Tween SpinIn(engine::Image& award, int slot, float delay);

    engine::Ref<VNController> m_button;
    engine::Ref<VNController> m_title;
    int m_awardsCount = 6;
    engine::Ref<engine::Template> m_awardPrefab;
    float m_starsDelay = 1;   // seconds, added to every delay
    engine::Colour m_win;
    engine::Colour m_defeat;

    engine::Ref<IUIEndBattle> m_stat;
    int m_place = 0;
    int m_kills = 0;
    int m_exp = 0;
    int m_hundreds = 0;   // of experience, at the last tick sound
};
}
