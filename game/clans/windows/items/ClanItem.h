#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClanItem;

/// The card of a clan's bonus or consumable.
class ClanItem final : public VNController
{
public:
    engine::Ref<IUIClanItem> Content() const { return m_content; }
    void UpdateUI();

    void OnSetup(KELParams& param) override;

private:
    engine::Ref<IUIClanItem> m_content;
};
}
