#pragma once

#include "engine/base/text/Json.h"

/// An edit of the server's rules: new players have accepted the agreement and chosen a name, so they start in the first
/// lesson.
inline void SkipAgreementAndName(engine::Json& rules)
{
    for (const char* done : {"eula", "NickEntered"})
        rules.At("newPlayer").At("record").Set(done, true);
}
