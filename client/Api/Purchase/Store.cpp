#include "client/Api/Purchase/Store.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Format.h"
#include "base/Home.h"
#include "base/Log.h"
#include "base/Random.h"
#include "client/Api/Purchase/PendingReceipt.h"
#include "client/Ui/Instantiate.h"
#include "core/Tools/Settings.h"
#include "core/Wire/StoreReceipt.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

namespace {

// A product has one open transaction at most; its file holds the order id.
std::filesystem::path TransactionFile(const Product& product) {
  return base::Home::Path("Store") / ProductExtension::FileNameOf(product, ".order");
}

void SetTransaction(Product& product, std::string orderId) {
  product.receipt = StoreReceipt{orderId, product.storeSpecificId}.Sign();
  product.transactionID = std::move(orderId);
}

std::string NewOrderId() {
  uint8_t bytes[16];
  base::SecureRandom(bytes);
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}

void Store::Initialize(IStoreListener& listener, PlatformProducts products) {
  auto& object = engine::Object::Create("Store");
  object.KeepOverScenes();
  auto& store = object.Add<Store>();
  store.listener_ = &listener;
  store.Start(store.Open(std::move(products)));
}

engine::Routine<> Store::Open(PlatformProducts products) {
  using enum InitializationFailureReason;
  co_await engine::NextFrame();
  std::optional<InitializationFailureReason> refusal;
  if (products.platform_products.empty()) refusal = NoProductsAvailable;
  if (auto& name = Settings::Of<StoreSettings>().Refusal; !name.empty())
    refusal = base::ParseEnum<InitializationFailureReason>(name).value_or(PurchasingUnavailable);
  try {
    for (auto& item : products.platform_products) {
      auto& product = products_.emplace_back(Product{.id = item.product_id,
                                                     .storeSpecificId = item.product_id,
                                                     .title = item.name,
                                                     .localizedPrice = double(item.price)});
      if (auto file = TransactionFile(product); exists(file)) SetTransaction(product, base::ReadFile(file));
    }
  } catch (const std::system_error& error) {
    base::Log::Warn(fmt::format("The store can't read its transactions: {}", error.what()));
    refusal = PurchasingUnavailable;
  }
  if (!refusal) co_return listener_->OnInitialized(*this);
  listener_->OnInitializeFailed(*refusal);
  Owner().Destroy();
}

Product* Store::WithID(const std::string& id) {
  auto found = std::ranges::find(products_, id, &Product::id);
  return found == products_.end() ? nullptr : &*found;
}

engine::Routine<> Store::Sell(Product product) {
  co_await engine::NextFrame();
  std::optional<PurchaseFailureReason> failure;
  if (product.HasReceipt()) {
    failure = PurchaseFailureReason::ExistingPurchasePending;
  } else {
    failure = co_await Ask(product) ? Pay(product) : PurchaseFailureReason::UserCancelled;
  }
  if (failure) co_return listener_->OnPurchaseFailed(product, *failure);
  co_await engine::Until([] { return !Faults.holdsDeliveries; });
  listener_->ProcessPurchase(product);
  if (std::exchange(Faults.repeatsDelivery, false)) listener_->ProcessPurchase(product);
}

engine::Routine<bool> Store::Ask(Product product) {
  engine::Handle<engine::Object> sheet = Instantiate<engine::Object>("shop/StoreSheet", &Owner());
  sheet->FindBelow("Product")->Get<engine::Label>()->SetText(product.title);
  sheet->FindBelow("Price")->Get<engine::Label>()->SetText(base::Format("¥{0:N0}", product.localizedPrice));
  auto answer = std::make_shared<std::optional<bool>>();
  for (auto [name, agrees] : {std::pair{"Pay", true}, {"Cancel", false}}) {
    sheet->FindBelow(name)->Get<engine::Button>()->clicked.Add([answer, agrees] {
      if (!*answer) *answer = agrees;
    });
  }
  co_await engine::Until([answer] { return answer->has_value(); });
  sheet->Destroy();
  co_return **answer;
}

std::optional<PurchaseFailureReason> Store::Pay(Product& product) {
  if (auto failure = std::exchange(Faults.failure, std::nullopt)) return failure;
  auto orderId = NewOrderId();
  try {
    base::ReplaceFile(TransactionFile(product), orderId);
  } catch (const std::system_error&) {
    // A payment that can't be recorded is not taken.
    return PurchaseFailureReason::Unknown;
  }
  SetTransaction(product, orderId);
  *WithID(product.id) = product;
  return std::nullopt;
}

void Store::ConfirmPendingPurchase(const Product& product) {
  auto* own = WithID(product.id);
  if (!own || own->transactionID != product.transactionID) return;
  own->transactionID = own->receipt = "";
  // A file that stays brings the receipt back once more, which the server grants only once.
  std::error_code ignored;
  std::filesystem::remove(TransactionFile(product), ignored);
}

}
