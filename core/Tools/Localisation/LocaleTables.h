#pragma once

// All strings of one language, as its files give them:
//
//   <Locale>
//     <Group Name="System.DEFAULT">
//       <ThirdEnergy Tag="menu" Point="shop">
//         <Initializer>ショップ</Initializer>      the key, which is the text to translate
//         <Stabilizer>Shop</Stabilizer>
//       </ThirdEnergy>
//     </Group>
//   </Locale>
//
// Tag and Point may be left out. A string with a Point can also be had by that name alone. In the group
// "System.UI" the tag names the widget whose caption the string is. What comes first stays, within a file and
// from file to file.

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "core/Tools/Localisation/LocaleContent.h"
#include "core/Tools/Localisation/UiLocaliser.h"

namespace ﾛｹﾞーﾙ {

struct LocaleTables {
  // By group.
  std::map<std::string, LocaleContent, std::less<>> Dic;
  // By scene or object.
  std::map<std::string, UIをローカライズするマン::Map, std::less<>> UserInterfaceDic;
  // By point.
  LocaleContent::Map Indexed;

  // Adds the strings of a file's text. Throws std::runtime_error with the file's name when it is malformed,
  // and may have added some by then.
  void Read(std::string_view text, std::string_view file);
};

}
