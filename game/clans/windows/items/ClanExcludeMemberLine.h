#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClanMember;

/// A member in the list from which leaders exclude, with a toggle. Its view index is his position in the clan's list.
class ClanExcludeMemberLine final : public VNController
{
public:
    engine::Ref<IUIClanMember> Content() const { return m_content; }
    void Deselect();

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    engine::Ref<VNController> m_toggle;
    engine::Ref<IUIClanMember> m_content;
};
}
