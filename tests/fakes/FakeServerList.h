/*
 * Gives a short server name that the test can set, while the full name and the URL stay empty.
 */
#pragma once

#include "game/interfaces/data/link/IServerList.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// The servers that a test offers.
class FakeServerList final : public FakeService<IServerList>
{
public:
    std::string shortServerName;

    std::string ServerName() const override { return {}; }
    std::string ShortServerName() const override { return shortServerName; }
    std::string ServerURL() const override { return {}; }
};
}
