#include "core/State/Account.h"

#include <array>

#include <nlohmann/json.hpp>

#include "base/Home.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/State/KeyStore.h"
#include "core/State/UnreadableFile.h"

namespace Vorn {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;
using User = Account::RegistrationDatum::User;
using Bytes = std::span<const uint8_t>;

namespace {

// In front of the sealed document.
using Vector = std::array<uint8_t, 16>;

std::string Protect(std::string_view document) {
  Vector vector;
  base::SecureRandom(vector);
  QueltoSharp::Ck key(KeyStore::Find("account"), vector);
  Bytes plain(reinterpret_cast<const uint8_t*>(document.data()), document.size());
  auto sealed = QueltoSharp::Sidecar(key).Encode(plain, QueltoSharp::ENCODE::HALVORNE_CBC).Data;
  return std::string(vector.begin(), vector.end()) + std::string(sealed.begin(), sealed.end());
}

std::string Unprotect(std::string_view content) {
  Bytes bytes(reinterpret_cast<const uint8_t*>(content.data()), content.size());
  if (bytes.size() < sizeof(Vector)) throw std::runtime_error("The account file is cut off");
  QueltoSharp::Ck key(KeyStore::Read("account"), bytes.first(sizeof(Vector)));
  auto plain = QueltoSharp::Sidecar(key).Decode(bytes.subspan(sizeof(Vector)));
  return {plain.Data.begin(), plain.Data.begin() + plain.Length};
}

std::string Write(const User* user) {
  Json document{{"UserDatum", nullptr}};
  if (user) {
    base::ForEachMember<User>([&](auto member) {
      auto& value = document["UserDatum"][std::string(member.name)];
      if constexpr (std::is_same_v<typename decltype(member)::Type, base::Text>) {
        value = member.of(*user).Str();
      } else {
        value = member.of(*user);
      }
    });
  }
  return document.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::shared_ptr<User> Read(const Json& document) {
  auto record = document.find("UserDatum");
  if (!document.is_object()) throw std::runtime_error("The account file holds no account document");
  if (record == document.end() || record->is_null()) return nullptr;
  if (!record->is_object()) throw std::runtime_error("The account file holds no account");
  auto user = std::make_shared<User>();
  base::ForEachMember<User>([&](auto member) {
    auto value = record->find(std::string(member.name));
    if (value == record->end() || value->is_null()) return;
    if constexpr (std::is_same_v<typename decltype(member)::Type, base::Text>) {
      member.of(*user) = value->template get<std::string>();
    } else {
      // Any other number would be bent into somebody else's code.
      if (!value->is_number_unsigned()) throw std::runtime_error("The account file holds no user code");
      value->get_to(member.of(*user));
    }
  });
  return user;
}

}

fs::path Account::RegistrationDatum::FilePath() const { return base::Home::Path(BasePath); }
bool Account::RegistrationDatum::ExistFile() const { return fs::exists(FilePath()); }

void Account::RegistrationDatum::Load() {
  // Until it is known better: even asking whether there is a file can fail.
  isUnreadable_ = true;
  if (!ExistFile()) {
    isUnreadable_ = false;
    return;
  }
  auto content = base::ReadFile(FilePath());
  // Earlier versions wrote the document as it is. A text holds no zero byte, the header of a seal always
  // does. The parser can't tell: it ends at the first zero byte, and the random bytes before that may be a
  // whole document to it.
  bool isPlain = content.find('\0') == std::string::npos;
  // What the parser would say about a broken one could hold a piece of it, and go to the log.
  auto document = Json::parse(isPlain ? content : Unprotect(content), nullptr, false);
  UserDatum = Read(document);
  isUnreadable_ = false;
  if (!isPlain) return;
  try {
    Save();
  } catch (const std::exception&) {
    base::Log::CurrentException("Protecting the account file");
  }
}

void Account::RegistrationDatum::Save() {
  auto content = Protect(Write(UserDatum.get()));
  if (isUnreadable_) {
    ReplaceUnreadableFile(FilePath(), content);
  } else {
    base::ReplaceFile(FilePath(), content, true);
  }
  isUnreadable_ = false;
}

void Account::RegistrationDatum::Delete() {
  if (isUnreadable_) {
    SetAsideUnreadableFile(FilePath());
  } else {
    fs::remove(FilePath());
  }
  isUnreadable_ = false;
}

Account& Account::Instance() {
  static Account instance;
  return instance;
}

const User& Account::Current() {
  static const User none;
  auto& user = Instance().registrationDatum_.UserDatum;
  return user ? *user : none;
}

base::Text Account::Nickname() { return headerInfo ? headerInfo->UserInfo->Name : Current().userName; }

bool Account::IsBillingLimitOver(int32_t price) {
  return billingLimitationInfo && billingLimitationInfo->Limit > 0 && billingLimitationInfo->Limit < price;
}

void Account::Load() {
  try {
    Instance().registrationDatum_.Load();
  } catch (const std::exception&) {
    base::Log::CurrentException("Reading the account file");
  }
}

void Account::Save() {
  Instance().isUnsaved_ = true;
  Instance().registrationDatum_.Save();
  Instance().isUnsaved_ = false;
}

void Account::Remove() {
  Instance().registrationDatum_.Delete();
  Instance().registrationDatum_.UserDatum = nullptr;
  Instance().isUnsaved_ = false;
}

void Account::SetAccount(base::Text guid, uint64_t code, base::Text pushToekn, base::Text password,
                         base::Text userName) {
  Instance().registrationDatum_.UserDatum = std::make_shared<User>(
      User{std::move(guid), code, std::move(pushToekn), std::move(password), std::move(userName)});
  Instance().isUnsaved_ = true;
}

void Account::OverwriteSaveInheritedUser(base::Text g, uint64_t c, base::Text t, base::Text p, base::Text u) {
  SetAccount(std::move(g), c, std::move(t), std::move(p), std::move(u));
  Save();
}

}
