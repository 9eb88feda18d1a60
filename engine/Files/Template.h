#pragma once

// A screen, a dialog, a row, a figure: a text that names objects and their components.
//
//   # Comments take whole lines. Indenting by two blanks puts an object or a component into the one above.
//   Start box=190,1640,670,112 hold=bottom
//     + Button
//     + Image sprite=plate-main
//     Caption hold=fill
//       + Label text="TAP TO START" style=button
//   Menu from=parts/rail-button box=932,28,120,120 hold=right,top
//     Icon
//       + Image sprite=icon-bars
//
// `box` is the frame's place in its parent in design units: x and y from the upper left corner, width,
// height. The topmost parent is a screen of 1080 by 1920. `hold` says what happens when the parent turns out
// larger: left, center, right or width; top, middle, bottom or height; fill is width and height. Without it
// the place keeps its distance from the parent's middle. Without `box` an object with `hold=fill` covers its
// parent.
//
// `from` puts another template there. What stands below it changes that template's parts where names agree,
// and adds to them where they don't. Other words of an object: off (hidden), on, layer=Model, tag=x,
// pivot=0.5,0, scale=1.2, turn=45 or turn=x,y,z (degrees), at=x,y,z (a place in space for objects that are on
// no canvas).
//
// `times=5` makes five of a child: Star1 to Star5.
//
// A value with blanks stands in quotes; inside them \n, \" and \\ mean what they usually do. A line that ends
// in a backslash continues on the next one. A list field takes its entries between commas, and a list of
// references also "Parent/*" for all children. content/templates/README.md has the naming rule.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {

class Bundle;

struct TemplateError {
  std::string file;
  int line = 0;
  std::string message;
  std::string Text() const { return file + ":" + std::to_string(line) + ": " + message; }
};

class Template {
public:
  // Whatever can't be read is reported and left out.
  Template(std::string_view text, std::string file, Bundle& bundle);

  // Builds all objects of the template below `parent` (null: the present scene) and returns the first. A
  // component, a field or a reference that doesn't fit is reported with its line; the rest stands.
  Object& Build(Object* parent = nullptr) const;

  // Errors since the last call. Unless a test asks for them they only go to the log.
  static std::vector<TemplateError> TakeErrors();

private:
  struct Value {
    std::string name, text;
  };
  struct Part {
    std::string file;
    int line = 0;
    std::string name;
    std::vector<Value> values;
  };
  struct Node : Part {
    std::vector<Part> components;
    std::vector<Node> children;
  };
  class Builder;

  static bool ReadLine(std::string_view line, Part& part);
  static void Merge(Node& node, const Node& change);
  static void Merge(Part& part, const Part& change);
  // Puts the templates that `from` names into the tree.
  void Include(Node& node);
  // Replaces each child that has `times` by that many numbered ones.
  static void RepeatChildren(Node& node);

  std::vector<Node> nodes_;
  Bundle& bundle_;
};

}
