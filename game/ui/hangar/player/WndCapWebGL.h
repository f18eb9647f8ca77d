#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The start window of a browser build: log in through a network, or choose a platform.
class WndCapWebGL final : public VNController
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override {}
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;
};
}
