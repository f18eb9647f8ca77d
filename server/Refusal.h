#pragma once

#include "engine/base/Json.h"
#include "game/interfaces/data/Error.h"

namespace server
{

/// Thrown by a request that can't be granted. Nothing that it changed is kept.
struct Refusal
{
    Http::Error Reason = Http::Error::INTERNAL_INVALID_PARAMETERS;
    engine::Json Details = engine::Json::Object();   // for the answer, beside "status" and "error"
};

inline void Require(bool granted, Http::Error reason = Http::Error::INTERNAL_INVALID_PARAMETERS)
{
    if (!granted)
        throw Refusal{reason};
}

}
