#pragma once

namespace KV
{
/// Marks a step of a tutorial.
class ITutorialStep
{
public:
    virtual ~ITutorialStep() = default;
};
}
