#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
class Sprite;
}

namespace KV
{
class Clamper;
class IUIBuff;
class IUIConsumable;

/// One cell of the buff panel: a buff, a debuff or an accepted consumable. Its fill shows the time that has gone.
class ItemBattleDebuf final : public VNController
{
public:
    engine::Ref<IUIBuff> Debuff() const { return m_deBuff; }

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    void ShowBuff();
    void StartCountdown();
    void LifeTime();

    engine::Ref<engine::Sprite> m_emptySprite;   // unused
    std::string m_patchSprites;   // folder of the sprites; they are looked up by name alone
    engine::Ref<engine::Image> m_progressImage;
    engine::Ref<engine::SceneObject> m_shine;   // around a debuff

    engine::Ref<IUIBuff> m_deBuff;
    engine::Ref<IUIConsumable> m_consumableBattle;
    engine::Ref<Clamper> m_progress;   // seconds left
};
}
