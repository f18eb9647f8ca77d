#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/data/link/Error.h"

namespace server
{

/// Thrown to refuse a request. Everything that the request changed is rolled back.
struct Refusal
{
    Http::Error Reason = Http::Error::INTERNAL_INVALID_PARAMETERS;
    engine::Json Details = engine::Json::Object();   // for the answer, beside "status" and "error"
    std::string Why;   // for the log
};

inline void Require(bool granted, Http::Error reason = Http::Error::INTERNAL_INVALID_PARAMETERS)
{
    if (!granted)
        throw Refusal{reason};
}

}
