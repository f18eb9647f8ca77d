#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Clamper;
enum class NotificationState : int;
enum class NotificationType : int;

/// A badge on a button of the hangar.
class INotification
{
public:
    virtual ~INotification() = default;

    virtual NotificationType Type() const = 0;
    virtual float FloatValue() const = 0;
    virtual int IntValue() const = 0;
    virtual engine::Ref<Clamper> ClamperValue() const = 0;   // the timer of the upgrade that runs
    virtual float Progress() const = 0;   // of that timer, 0..1
    virtual NotificationState State() const = 0;
};
}
