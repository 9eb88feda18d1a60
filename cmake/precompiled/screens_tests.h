#pragma once

#include <gmock/gmock.h>

#include "cmake/precompiled/screens.h"
#include "core/Wire/Connection.h"
#include "server/State/Database.h"
#include "server/Transport/Listener.h"
