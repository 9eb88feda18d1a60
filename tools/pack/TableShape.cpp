#include "tools/pack/TableShape.h"

#include "core/Beit/BeitConvert.h"

namespace pack {

namespace {

template <class T> constexpr ColumnType TypeOf() {
  if constexpr (std::same_as<T, int32_t>)
    return ColumnType::Int32;
  else if constexpr (std::same_as<T, int64_t>)
    return ColumnType::Int64;
  else if constexpr (std::same_as<T, bool>)
    return ColumnType::Bool;
  else if constexpr (std::same_as<T, base::Text>)
    return ColumnType::Text;
  else
    return ColumnType::Time;
}

std::string SeriesName(std::string_view column) {
  auto from = column.find_first_of("0123456789");
  if (from == std::string_view::npos) return std::string(column);
  auto to = std::min(column.find_first_not_of("0123456789", from), column.size());
  return std::string(column.substr(0, from)) + "#" + std::string(column.substr(to));
}

// A row as it is stored. The game reads it as a row of its table.
class SparseRow : public BeitLeader::IBeitable {
public:
  SparseRow(const void* row, const std::vector<Column>& columns) : row_(row), columns_(&columns) {}

  void LeaderToBeit(BeitLeader::BeitWriter& writer) const override {
    for (auto& column : *columns_) {
      auto write = [&](const auto& value, bool isSet) {
        if (isSet) writer.WriteField(column.name, BeitLeader::FieldFlags::Default, value);
      };
      auto plain = [&]<class T>(T none) { write(Field<T>(row_, column), Field<T>(row_, column) != none); };
      switch (column.type) {
      case ColumnType::Int32: plain(int32_t()); break;
      case ColumnType::Int64: plain(int64_t()); break;
      case ColumnType::Bool: plain(false); break;
      case ColumnType::Time: plain(base::DateTime()); break;
      case ColumnType::Text: write(Rows::Text(row_, column), !Rows::Text(row_, column).IsNull()); break;
      }
    }
  }
  void BeitToLeader(BeitLeader::BeitReader&) override {
    throw std::logic_error("A sparse row is only written");
  }

private:
  const void* row_;
  const std::vector<Column>* columns_;
};

}

const Column* Rows::Find(std::string_view column) const {
  for (auto& known : columns_) {
    if (known.name == column) return &known;
  }
  return nullptr;
}

int64_t Rows::Number(const void* row, const Column& column) {
  return column.type == ColumnType::Int64 ? Field<int64_t>(row, column) : Field<int32_t>(row, column);
}

const base::Text& Rows::Text(const void* row, const Column& column) { return Field<base::Text>(row, column); }

template <class Container> TypedRows<Container>::TypedRows() {
  name_ = Container::Name.substr(0, Container::Name.size() - std::string_view("Obzekt").size());
  Row row;
  base::ForEachMember<Row>([&](auto member) {
    auto offset = reinterpret_cast<const char*>(&member.of(row)) - reinterpret_cast<const char*>(&row);
    columns_.push_back(
        {member.name, SeriesName(member.name), TypeOf<typename decltype(member)::Type>(), offset});
  });
}

base::List<uint8_t> Rows::Blob() const {
  auto rows = base::List<SparseRow>::Empty(Size());
  for (std::size_t i = 0; i < Size(); ++i) rows.emplace_back((*this)[i], columns_);
  return BeitLeader::BeitConvert::SerializeObzekt(rows);
}

std::vector<std::unique_ptr<Rows>> MakeTables() {
  std::vector<std::unique_ptr<Rows>> tables;
  Vorn::ForEachTable([&]<class Container>() { tables.push_back(std::make_unique<TypedRows<Container>>()); });
  return tables;
}

}
