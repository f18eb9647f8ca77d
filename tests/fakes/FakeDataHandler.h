#pragma once

#include "game/interfaces/data/link/IDataHandler.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Takes requests and answers none.
class FakeDataHandler final : public FakeService<IDataHandler>
{
};
}
