#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Opens the stickers. After one was sent it rests for a while, also in a window that is opened meanwhile.
class StickerButton final : public VNController
{
public:
    void Rest();
    void SetTakesPointer(bool takes);

    void Init() override;

private:
    engine::Routine ShowRest();
    void ShowTimeLeft(bool isResting);

    static inline engine::Global<std::optional<double>> m_restsUntil;   // real time
};
}
