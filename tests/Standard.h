#pragma once

// Precompiled for every test. Add only headers of the standard library and of GoogleTest, as in the header below.
#include "engine/base/Standard.h"

#include <gtest/gtest.h>
