#pragma once

// Turns a stored object back into one of the program's: every record goes to the member of its name, wherever
// it stands and whichever base class has it. What isn't stored keeps the value that the constructor gave it.

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "core/Beit/BeitReader.h"
#include "core/Beit/IDumpable.h"

namespace BeitLeader {

// A member as the reader finds it at run time.
struct StoredMember {
  using Read = void(BeitReader&, const BeitableAttribute&, BeitTimeOption, void* member);

  std::string_view name;
  base::MemberKind kind;
  BeitTimeOption time;
  std::ptrdiff_t offset;
  Read* read;
  // How the header of its record goes on behind the size, if nothing has changed since it was written: name,
  // flags and type.
  std::string header;
};

// All members of a class, those of its bases first. `firstOwn` is where a stored object of the class begins.
struct StoredMembers {
  const std::type_info* type;
  std::vector<StoredMember> members;
  size_t firstOwn = 0;

  template <class T> static const StoredMembers& Of();
  void Add(StoredMember member, TypeKey type);
  // The member that a record belongs to, or null. The one at `guess` is tried first.
  const StoredMember* Find(const RecordInfo& record, size_t guess) const;
};

// Reads all records into the members of an object that starts at `object`.
void ReadMembers(BeitReader& records, const StoredMembers& members, const BeitableAttribute& options,
                 void* object);

class ClassReader : public IDumpable {
public:
  ClassReader(BeitReader records, std::optional<BeitableAttribute> attribute)
      : Attribute(attribute), reader_(std::move(records)) {}

  template <class T> T ReadClass() {
    T object{};
    ReadClass(object);
    return object;
  }
  template <class T> void ReadClass(T& object) {
    static_assert(Beitable<T>, "それBeitableじゃない: the class needs BEITABLE()");
    if constexpr (WritesItself<T>) {
      object.BeitToLeader(reader_);
    } else {
      if (!Attribute) Attribute = T::BeitableAttr;
      ReadMembers(reader_, StoredMembers::Of<T>(), *Attribute, &object);
    }
    if constexpr (IAfterDebeitHandler<T>) object.AfterDebeit();
  }
  std::shared_ptr<DumpObzekt> Dump() const override { return nullptr; }

  // The options in force; empty: the class's own. Members that are objects follow them too.
  std::optional<BeitableAttribute> Attribute;

private:
  BeitReader reader_;
};

}
