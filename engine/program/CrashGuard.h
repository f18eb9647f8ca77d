#pragma once

#include "engine/program/LastWords.h"

namespace engine
{
/// While one lives, a crash says its words before it ends the program. A stranger's server may send content that does
/// so.
class CrashGuard
{
public:
    explicit CrashGuard(LastWords words);
    ~CrashGuard();
};
}
