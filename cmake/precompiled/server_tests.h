#pragma once

#include <gmock/gmock.h>

#include "cmake/precompiled/server.h"
#include "core/Wire/Connection.h"
#include "server/Transport/Listener.h"
