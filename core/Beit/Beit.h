#pragma once

// All of the record format: what a class says to take part (Beitable.h), one-call conversion (BeitConvert.h),
// and the writer and reader beneath it.

#include "core/Beit/BeitConvert.h"
#include "core/Beit/BeitReader.h"
#include "core/Beit/BeitWriter.h"
#include "core/Beit/Beitable.h"
