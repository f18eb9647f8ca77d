#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/IPlatform.h"
#include "game/interfaces/social/TypeExternalPlatform.h"

namespace KV
{
/// The base of a store's platform. No build has one yet.
class Platform : public NodeSenderBase, public virtual IPlatform
{
public:
    TypeExternalPlatform TypePlatform() const override { return m_typePlatform; }

protected:
    explicit Platform(TypeExternalPlatform type);

private:
    TypeExternalPlatform m_typePlatform;
};

/// For what all platforms share: nothing so far.
class PlatformCommon
{
};
}
