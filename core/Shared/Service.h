#pragma once

// What the game's server can be asked is a table, one row a method: its name on the wire, what it answers,
// what it takes.
//
//   CONTRACT(ICardService, CardServiceClient,
//     (GetDeckList, Plain, List<Ref<UserDeckInfo>>()),
//     (SaveDeck, Decks | Told, int64_t(Ref<UserDeckInfo> deck)))
//
// Each row becomes a constant, ICardService::SaveDeck, and client and server both work from it: the
// client packs the arguments with it, sends them to its path and reads the answer with it; the server reads,
// calls a handler of that very type and packs what the handler returns. Neither can send what the other
// doesn't expect. The second part of a row is its Effect, by which the client knows what it has to fetch anew
// after the call. Calls that need a deadline or other settings of their own are made by the contract's
// client, see core/Wire/ServiceClient.h.
//
// The messages of the hubs are such tables too, HUB_CONTRACT, one for what clients call and one for what is
// pushed to them; there a method travels by its id, and rows have no effect.
//
// The types in a row are those of the wire: a record that may be nil is a Ref, `void` is an empty answer.

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "base/Macros.h"
#include "core/Shared/Pack.h"

namespace Vorn {
template <class Contract> class ServiceClient;
}

namespace VORN {

// The 32-bit FNV-1a hash of the name.
constexpr int32_t MethodId(std::string_view name) {
  uint32_t hash = 2166136261;
  for (char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619;
  return int32_t(hash);
}

// Which of the lists that the client keeps of its player a call may change, and how the change reaches them.
// Whatever changes a list has to name it, however little it changes: a copy that was on its way meanwhile is
// out of date.
enum class Effect : uint32_t {
  Plain = 0,

  Cards = 1 << 0,
  TacticsCards = 1 << 1,
  Decks = 1 << 2,
  // With skins.
  Items = 1 << 3,
  // Balances, profile, membership, and the stamina in each circle.
  Header = 1 << 4,
  Circles = 1 << 5,
  // Whatever a reward may be.
  Goods = Cards | TacticsCards | Items | Header,
  Lists = Goods | Decks | Circles,

  // Request and answer tell all that has changed, and the caller keeps it. Without this word the lists are
  // fetched anew after each success.
  Told = 1 << 6,
  // The server carries the call out once, or as well twice. So nobody has to wait after a lost answer until
  // it is known whether it was carried out.
  Repeatable = 1 << 7,
  // Changes a text, a picture or the like.
  Edit = Told | Repeatable,
  // Changes nothing: the call answers with the list as it is, and the caller keeps that.
  Reads = 1 << 8,
  // A success may come without its record.
  MayBeNil = 1 << 9,
  // The server asks a store first, or sends all that a player owns over what may be a slow line. Such an
  // answer may take longer than others.
  Slow = 1 << 10,
};

constexpr Effect operator|(Effect a, Effect b) { return Effect(uint32_t(a) | uint32_t(b)); }
constexpr Effect operator&(Effect a, Effect b) { return Effect(uint32_t(a) & uint32_t(b)); }
constexpr bool Has(Effect effect, Effect word) { return (effect & word) != Effect::Plain; }

template <class ContractType, class Signature> class Method;

template <class ContractType, class Result, class... Parameters>
class Method<ContractType, Result(Parameters...)> {
public:
  using Contract = ContractType;
  using Reply = std::conditional_t<std::is_void_v<Result>, Nil, Result>;
  using Arguments = std::tuple<Parameters...>;

  constexpr explicit Method(std::string_view name, VORN::Effect effect = Effect::Plain)
      : name(name), id(MethodId(name)), effect(effect) {}

  // "/ICardService/SaveDeckName"
  std::string Path() const { return "/" + std::string(Contract::Name) + "/" + std::string(name); }

  // Nothing travels as nil, one argument as itself, several as an array.
  static void WriteArguments(Packer& packer, const Parameters&... arguments) {
    if constexpr (sizeof...(Parameters) == 0) {
      packer.WriteNil();
    } else {
      if constexpr (sizeof...(Parameters) > 1) packer.WriteArray(sizeof...(Parameters));
      (packer.Write(arguments), ...);
    }
  }
  // Throws PackError. Of several arguments, those that the peer didn't send are zero or absent.
  static Arguments ReadArguments(Unpacker& unpacker) {
    Arguments arguments{};
    if constexpr (sizeof...(Parameters) == 0) {
      unpacker.Read<Nil>();
    } else if constexpr (sizeof...(Parameters) == 1) {
      unpacker.Read(std::get<0>(arguments));
    } else {
      uint32_t left = unpacker.ReadArray();
      auto read = [&](auto& argument) {
        if (left) unpacker.Read(argument), --left;
      };
      std::apply([&](auto&... argument) { (read(argument), ...); }, arguments);
      for (; left; --left) unpacker.Skip();
    }
    return arguments;
  }

  // The client's half: the body of a request, and what its answer says.
  static std::string Request(const Parameters&... arguments) {
    Packer packer;
    WriteArguments(packer, arguments...);
    return packer.Take();
  }
  static Reply ReadReply(std::string_view answer) { return Unpack<Reply>(answer); }

  // The server's half, and that of a receiver of pushes: calls the handler with the request's arguments,
  // those given here (the caller, say) before them.
  template <class Handler, class... Context>
  static Reply Call(Unpacker& request, Handler&& handler, Context&&... context) {
    auto call = [&](auto&... argument) -> Result { return handler(context..., std::move(argument)...); };
    auto arguments = ReadArguments(request);
    if constexpr (std::is_void_v<Result>) {
      std::apply(call, arguments);
      return {};
    } else {
      return std::apply(call, arguments);
    }
  }
  template <class Handler, class... Context>
  static std::string Answer(std::string_view request, Handler&& handler, Context&&... context) {
    Unpacker unpacker(request);
    return Pack(Call(unpacker, handler, context...));
  }

  const std::string_view name;
  const int32_t id;
  const VORN::Effect effect;
};

}

// Beside the rows, a contract has its Name on the wire, and ForEachMethod(visit) calls visit(row) for each in
// order.
#define CONTRACT(Contract, Client, ...)                                                                      \
  VORN_CONTRACT(VORN_METHOD, Contract, __VA_ARGS__)                                                          \
  using Client = ::Vorn::ServiceClient<Contract>;
#define HUB_CONTRACT(Contract, ...) VORN_CONTRACT(VORN_HUB_METHOD, Contract, __VA_ARGS__)
#define VORN_CONTRACT(row, Contract, ...)                                                                    \
  struct Contract {                                                                                          \
    static constexpr std::string_view Name = #Contract;                                                      \
    using enum ::VORN::Effect;                                                                               \
    VORN_EACH_WITH(row, Contract, __VA_ARGS__)                                                               \
    template <class Visitor> static constexpr void ForEachMethod(Visitor&& visit) {                          \
      VORN_EACH_WITH(VORN_VISIT_METHOD, visit, __VA_ARGS__)                                                  \
    }                                                                                                        \
  };
#define VORN_METHOD(Contract, row) VORN_METHOD_(Contract, VORN_BARE row)
#define VORN_METHOD_(Contract, ...) VORN_METHOD_ROW(Contract, __VA_ARGS__)
#define VORN_METHOD_ROW(Contract, name, effect, ...)                                                         \
  static constexpr ::VORN::Method<Contract, __VA_ARGS__> name{#name, effect};
#define VORN_HUB_METHOD(Contract, row) VORN_HUB_METHOD_(Contract, VORN_BARE row)
#define VORN_HUB_METHOD_(Contract, ...) VORN_HUB_METHOD_ROW(Contract, __VA_ARGS__)
#define VORN_HUB_METHOD_ROW(Contract, name, ...)                                                             \
  static constexpr ::VORN::Method<Contract, __VA_ARGS__> name{#name};
#define VORN_VISIT_METHOD(visit, row) VORN_VISIT_METHOD_(visit, VORN_BARE row)
#define VORN_VISIT_METHOD_(visit, ...) VORN_VISIT_METHOD_ROW(visit, __VA_ARGS__)
#define VORN_VISIT_METHOD_ROW(visit, name, ...) visit(name);
