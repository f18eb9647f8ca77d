#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIItemBottom;
enum class WindowShowCause : int;

/// The cards of the cars that the player can spawn with, and of the hangar's empty places. A click on a living car
/// announces it as the choice.
class CarChoice final : public VNController
{
public:
    const std::vector<engine::Ref<KELController>>& Cards() const { return m_cards; }
    /// Chooses the car that a gamepad frames, or before the battle the garage's. Later the battle itself chooses.
    void TimeIsUp(WindowShowCause cause);
    /// Marks the car that was chosen, perhaps by the battle itself. The others can't be clicked any more.
    void Close(int unitId);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;   // with a list of vehicles
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void AddCard(const engine::Ref<IUIItemBottom>& entry);
    void MarkFirstChoice();
    bool IsHangarCar(const KELController& card) const;
    void Choose(int index);

    engine::Ref<engine::SceneObject> m_grid;
    int m_soundOfChoice = -1;

    std::vector<engine::Ref<IUIItemBottom>> m_content;
    std::vector<engine::Ref<KELController>> m_cards;   // one for each entry of m_content
    bool m_isClosed = false;
};
}
