#pragma once

#include "game/core/bus/Message.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/ui/battle/common/SubscriberController.h"

namespace engine
{
class FieldList;
class Graphic;
class RoomClient;
class SceneObject;
class Template;
}

namespace KV
{
class IBuffDispatcher;
class IMainCamera;
class IOptions;
class IUIBuff;
class IUnitIndicator;
class KELController;
class KELParams;
class KELView;
class KELWidget;

/// What the marker over a vehicle and its preview in the settings share: the place on the screen, the size by distance,
/// the row of debuff icons and the flying damage numbers.
class TankIndicatorBase : public SubscriberController
{
public:
    /// Places the marker. Unless it is `byUpdate`, size and alpha follow at once instead of at their interval.
    virtual void Refresh(bool byUpdate);
    /// Reads the marker options; without any, the player's own.
    virtual void ApplyOptions(engine::Ref<IOptions> options) = 0;
    /// The parameters are those of KELEvent::Hit.
    void OnHit(const KELParams& param);
    void OnDebuff(const IUIBuff& buff, bool active);

    engine::Colour BaseColor() const;
    engine::Colour CurrentColor() const { return BaseColor(); }
    /// Tints those graphics of `listWidgets` whose marker option is on.
    virtual void SetCurrentColor(engine::Colour color) = 0;
    /// Shows or hides the text lines according to `fullInfo`.
    virtual void DisplayFullInfo() = 0;

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepDestroy() override;
    std::string Description() const override { return ""; }
    void Reaction(Message message, engine::Params& parameters) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

protected:
    virtual void ShowHit(const KELParams& param, float percent) = 0;
    virtual void ShowDistance(float distance) = 0;
    virtual void RecalculateWidgetsPositions() = 0;

    /// Takes the vehicle from the parameters of a setup, and shows what both kinds of marker show of it.
    void BindVehicle(const KELParams& param);
    void ShowChatMessage(const std::string& message);
    /// Returns the view of the number, which is already on its way to `target`.
    KELView& CreateFlyingText(int damage, engine::Vec2 target);
    KELWidget& Widget(const std::string& name) const;
    void TintListWidget(size_t place, engine::Colour color);

    engine::Ref<IUnitIndicator> m_unitIndicator;
    bool m_showDistances = false;
    bool m_fullInfo = true;   // the text lines are shown
    bool m_displayHP = true;
    bool m_isBehindCamera = false;
    std::array<engine::Colour, 3> m_damageValueColors;   // own hits, other hits, heals

    bool m_buffsExist = false;   // a debuff icon is shown
    engine::Vec2 m_hpPosition;   // of the debuff row above the health bar
    engine::Vec2 m_buffsPosition;   // of the debuff row without it
    engine::Vec2 m_flagPosition;   // as in the template, as are the next two
    engine::Vec2 m_unitTypePosition;
    engine::Vec2 m_levelPosition;

private:
    void UpdatePosition();
    void ActionsByDistance();
    void SetScale(float scale);
    void RecalculateBuffsPositions();

    std::array<std::string, 3> m_classSprites;   // by UnitClass
    engine::Colour m_allyColor = engine::Colour::Green;
    engine::Colour m_enemyColor = engine::Colour::Red;
    std::string m_patchSprites;   // folder of the sprites; they are looked up by name alone
    std::vector<engine::Ref<engine::Graphic>> m_listWidgets;   // nick, model, health, level, class
    float m_minScale = 0.5f;
    float m_maxScaleDistance = 300;   // metres
    float m_checkDistanceInterval = 2;   // seconds
    engine::Ref<engine::Template> m_flyingText;

    engine::Ref<engine::SceneObject> m_cameraTransform;
    engine::Vec3 m_origScale;
    std::optional<double> m_checkDistanceLastTime;
    bool m_inited = false;

    // The preview also stands in the hangar, where there is no battle.
    engine::Injected<IBuffDispatcher> m_buffDispatcher{engine::Optional};
    engine::Injected<IMainCamera> m_mainCamera{engine::Optional};
    engine::Injected<engine::RoomClient> m_rooms;
};
}
