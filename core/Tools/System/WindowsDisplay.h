/*
 * Mirrors the ANSI forms of two Windows records, DISPLAY_DEVICE and DEVMODE, byte for byte. The
 * order and width of the fields are therefore fixed, and the assertions stop the build when a
 * change alters the total size.
 */
#pragma once

// The records in which Windows tells and takes the settings of a display.

#include <cstdint>

#include "base/Enum.h"

namespace ツール::WAPI {

// The negative values go where EnumDisplaySettings otherwise takes the index of a mode, counted
// from 0.
ENUM(DisplayModeSettings, CurrentSettings = -1, RegistrySettings = -2)

ENUM(DisplayDeviceState, None = 0, AttachedToDesktop = 1, Active = 1, MultiDriver = 2, Attached = 2,
     PrimaryDevice = 4, MirroringDriver = 8, VgaCompatible = 16, Removable = 32, Disconnect = 33554432,
     Remote = 67108864, ModesPruned = 134217728)

struct POINT {
  int32_t X = 0;
  int32_t Y = 0;
};

struct DisplayDevice {
  // Windows wants the record's size filled in before the call.
  int32_t size = sizeof(DisplayDevice);
  char DeviceName[32] = "";
  char DeviceString[128] = "";
  DisplayDeviceState StateFlags = DisplayDeviceState::None;
  char DeviceID[128] = "";
  char DeviceKey[128] = "";
};
// 4 + 32 + 128 + 4 + 128 + 128 bytes, without padding.
static_assert(sizeof(DisplayDevice) == 424);

struct DeviceMode {
  char DeviceName[32] = "";
  int16_t SpecVersion = 0;
  int16_t DriverVersion = 0;
  int16_t Size = sizeof(DeviceMode);
  int16_t DriverExtra = 0;
  int32_t Fields = 0;
  POINT Position;
  int32_t DisplayOrientation = 0;
  int32_t DisplayFixedOutput = 0;
  int16_t Color = 0;
  int16_t Duplex = 0;
  int16_t YResolution = 0;
  int16_t TTOption = 0;
  int16_t Collate = 0;
  char FormName[32] = "";
  int16_t LogPixels = 0;
  int32_t BitsPerPel = 0;
  int32_t PelsWidth = 0;
  int32_t PelsHeight = 0;
  int32_t DisplayFlags = 0;
  int32_t DisplayFrequency = 0;
  int32_t ICMMethod = 0;
  int32_t ICMIntent = 0;
  int32_t MediaType = 0;
  int32_t DitherType = 0;
  int32_t Reserved1 = 0;
  int32_t Reserved2 = 0;
  int32_t PanningWidth = 0;
  int32_t PanningHeight = 0;
};
// LogPixels ends at byte 104, a multiple of 4, so the 13 fields after it follow without padding:
// 104 + 52 = 156.
static_assert(sizeof(DeviceMode) == 156);

}
