#pragma once

#include "game/interfaces/data/BundlesLoadedSignal.h"
