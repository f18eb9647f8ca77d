/*
 * Changes a vehicle's hit points and reports it. ChangeHitPoints turns damage into a new total and
 * passes it to SetArmor, which stores it and sends HPChanged if there is an attacker. Armor here
 * means hit points, read anew from the HP parameter each time.
 */
#include "game/battle/damage/HitPointsSystem.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/values/SettingsContainer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HitPointsSystem)

namespace
{
constexpr float cameraShakeSeconds = 0.25f;
}

KV::Settings& HitPointsSystem::Settings() const
{
    if (!m_settingsContainer)
        m_settingsContainer = Here().GetOrAdd<SettingsContainer>();
    return *m_settingsContainer->GetSettings();
}

Ref<Clamper> HitPointsSystem::HitPoints() const { return Settings()[Setting::HP]; }
int HitPointsSystem::Armor() const { return HitPoints()->Whole(); }
int HitPointsSystem::MaxArmor() const { return Cut(HitPoints()->Max()); }
void HitPointsSystem::SetMaxArmor(int armor) { HitPoints()->SetMax(std::abs(float(armor))); }
void HitPointsSystem::Death(int attackerId) { Event(Message::Death, {attackerId}); }

void HitPointsSystem::ChangeHitPoints(int damage, int attacker, bool crit)
{
    // Subtracts as double, so the difference can't overflow an int. The delta of 0 leaves its
    // calculation to SetArmor.
    SetArmor(Cut(double(Armor()) - damage), attacker, 0, crit);
}

void HitPointsSystem::SetArmor(int armor, int attacker, int delta, bool hit)
{
    if (armor == Armor())
        return;
    // Must run before SetCurrent, because Armor() reads the same Clamper. Going from 30 to -20
    // gives a delta of 30, the real loss; healing gives a negative one.
    if (delta == 0)
        delta = Armor() - Limit(armor, 0, MaxArmor());

    Ref<Clamper> hitPoints = HitPoints();
    hitPoints->SetCurrent(float(armor));
    // A negative attacker means a plain assignment: no event is sent, and a value above the
    // maximum raises the maximum.
    if (attacker >= 0)
    {
        hitPoints->Clamp();
        Event(Message::HPChanged, {this, delta, attacker, hitPoints, hit, cameraShakeSeconds});
    }
    else if (armor > MaxArmor())
        SetMaxArmor(armor);
}
}
