#pragma once

namespace KV
{
/// The strategy by which a vehicle is driven.
class IVehicleLogic
{
public:
    virtual ~IVehicleLogic() = default;

    virtual bool BackInverse() const = 0;
    virtual float YAxisAcceleration() const = 0;   // throttle
    virtual float XAxisAcceleration() const = 0;   // steering
    virtual void StartBurst() = 0;
    virtual void StopBurst() = 0;
    virtual void MovePlayer() = 0;
    virtual void AnimateClone() = 0;
    virtual void StoreCloneRotation() = 0;
};
}
