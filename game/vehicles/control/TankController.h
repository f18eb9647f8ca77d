#pragma once

#include "game/vehicles/control/VehicleController.h"

namespace KV
{
/// A ground vehicle: it counts its contacts with the terrain and plays the sound of collisions.
class TankController : public VehicleController
{
public:
    bool IsOnGround() const { return m_onGround; }
    /// For subclasses that draw a shot themselves. Cars leave that to their effects.
    virtual void DrawShoot() {}

    void CollisionEnter(const engine::Contact& contact) override;
    void CollisionExit(const engine::Contact& contact) override;

protected:
    void SetUp() override;
    float OdometerRatio() const override { return 1; }

    bool m_onGround = false;
    float m_currentAcceleration = 0;   // the drive value of this physics step

private:
    void PlayCollisionSound(const engine::Contact& contact);

    int m_terrainLayer = -1;
    int m_terrainContactCount = 0;
    double m_lastCollisionSound = 0;
};
}
