/*
 * Tells the game which version and platform it runs as, both of which a test can change.
 */
#pragma once

#include "game/interfaces/data/IDevelopmentData.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// The build that a test says it is.
class FakeDevelopmentData final : public FakeService<IDevelopmentData>
{
public:
    std::string version = "1.0.0";
    std::string platform = "linux";

    std::string Version() const override { return version; }
    // Stays empty and does not follow the version field.
    std::string FullVersionInfo() const override { return {}; }
    std::string Platform() const override { return platform; }
    std::string Market() const override { return {}; }
    std::string PhotonVersion() const override { return {}; }
    bool DebugOn() const override { return false; }
};
}
