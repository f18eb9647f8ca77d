#pragma once

#include "game/interfaces/chat/IMailBox.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Counts how often somebody looks for letters.
class FakeMailBox final : public FakeService<IMailBox>
{
public:
    int checks = 0;

    void CheckNotifications() override { ++checks; }
};
}
