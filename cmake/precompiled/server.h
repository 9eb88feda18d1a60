#pragma once

#include "cmake/precompiled/common.h"
#include "server/State/Database.h"
#include "server/Transport/Hubs.h"
#include "server/Transport/Services.h"
