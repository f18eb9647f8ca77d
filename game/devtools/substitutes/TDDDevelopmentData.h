/*
 * Answers each question about the build with an empty string and reports debugging as off, keeping
 * no state, so callers must cope with blank version, platform and market text.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/data/IDevelopmentData.h"

namespace KV
{
/// Empty facts about the build.
class TDDDevelopmentData final : public Substitute<IDevelopmentData>
{
public:
    std::string Version() const override { return {}; }
    std::string FullVersionInfo() const override { return {}; }
    std::string Platform() const override { return {}; }
    std::string Market() const override { return {}; }
    std::string PhotonVersion() const override { return {}; }
    bool DebugOn() const override { return false; }
};
}
