#include "core/Beit/ClassReader.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>

#include <fmt/format.h>

#include "base/TypeName.h"
#include "core/Beit/Decode.h"

namespace BeitLeader {

namespace {

BeitError MissingMember(const std::type_info& type, const RecordInfo& record) {
  if (Has(record.FieldFlags, FieldFlags::Property)) {
    return BeitError(fmt::format("{}#{} ﾌﾟﾛﾊﾟﾁーが存在しない", base::TypeName(type), record.Name));
  }
  if (Has(record.FieldFlags, FieldFlags::Field)) {
    return BeitError(fmt::format("{}#{} フィールドが存在しない", base::TypeName(type), record.Name));
  }
  return BeitError(fmt::format("{}: PropertyでもFieldでもないこわい", base::EnumText(record.FieldFlags)));
}

}

void FailType(TypeKey wanted, TypeKey stored) {
  throw BeitError(fmt::format("{} が必要だが {} が来た", base::EnumText(wanted), base::EnumText(stored)));
}

void StoredMembers::Add(StoredMember member, TypeKey type) {
  auto flags = FieldFlags::Public |
               (member.kind == base::MemberKind::Property ? FieldFlags::Property : FieldFlags::Field);
  auto append = [&](auto value) {
    member.header.append(reinterpret_cast<const char*>(&value), sizeof value);
  };
  append(int32_t(member.name.size()));
  member.header += member.name;
  append(flags);
  append(type);
  members.push_back(std::move(member));
}

const StoredMember* StoredMembers::Find(const RecordInfo& record, size_t guess) const {
  bool isProperty = Has(record.FieldFlags, FieldFlags::Property);
  if (!isProperty && !Has(record.FieldFlags, FieldFlags::Field)) return nullptr;
  auto kind = isProperty ? base::MemberKind::Property : base::MemberKind::Field;
  auto fits = [&](const StoredMember& member) { return member.name == record.Name && member.kind == kind; };
  if (guess < members.size() && fits(members[guess])) return &members[guess];
  // From the end, since a class's own members hide those of its bases.
  auto found = std::find_if(members.rbegin(), members.rend(), fits);
  return found == members.rend() ? nullptr : &*found;
}

void ReadMembers(BeitReader& records, const StoredMembers& members, const BeitableAttribute& options,
                 void* object) {
  // Objects are written in the order of their members, so the next record nearly always belongs to the next
  // member.
  size_t guess = members.firstOwn;
  auto read = [&](const StoredMember& member) {
    auto time = member.time == BeitTimeOption::Default ? options.BeitTime : member.time;
    member.read(records, options, time, static_cast<char*>(object) + member.offset);
    guess = size_t(&member - members.members.data()) + 1;
  };
  while (true) {
    if (guess < members.members.size() && records.ReadExpected(members.members[guess].header)) {
      read(members.members[guess]);
      continue;
    }
    auto* record = records.Read();
    if (!record || record->Tag == Tag::END) return;
    if (!Has(record->Tag, Tag::NAMED)) {
      throw BeitError(fmt::format("{}: NAMEDじゃないレコードが来た", base::EnumText(record->Tag)));
    }
    auto* member = members.Find(*record, guess);
    if (member) {
      read(*member);
    } else if (!options.AllowMissing) {
      throw MissingMember(*members.type, *record);
    }
  }
}

}
