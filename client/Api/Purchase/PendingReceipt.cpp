/*
 * Keeps receipts on the device, one file per store-specific id, from the payment until the
 * purchase is settled. Saving, deleting and loading share one folder, and the first two find the
 * file through the same name rule, so a product saved under an id can be deleted with that id
 * alone.
 */
#include "client/Api/Purchase/PendingReceipt.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Home.h"
#include "core/Beit/BeitConvert.h"

namespace Vorn {

namespace fs = std::filesystem;
using BeitLeader::BeitConvert;

namespace {

fs::path Folder() { return base::Home::Path(ProductExtension::ReceiptDirName); }

fs::path FileOf(const Product& product) {
  return Folder() / ProductExtension::FileNameOf(product, ProductExtension::ReceiptExtension);
}

}

std::string ProductExtension::FileNameOf(const Product& product, std::string_view extension) {
  auto name = product.storeSpecificId;
  // The id becomes a single file name: "coins/10" with ".br" gives "coins_10.br". An unreplaced
  // slash would point into a subfolder.
  std::ranges::replace_if(name, [](char letter) { return letter == '/' || letter == '\\' || !letter; }, '_');
  return name.append(extension);
}

void ProductExtension::SaveBeit(const Product& product, int64_t purchase_item_id) {
  if (!product.HasReceipt()) return;
  PendingReceipt record{product.storeSpecificId, product.receipt, purchase_item_id};
  // Written outside the folder first, since the loader reads every file in there.
  auto temporary = base::Home::Path("PendingReceipt.new");
  base::ReplaceFile(temporary, BeitConvert::SerializeObzekt(record), true);
  fs::create_directories(Folder());
  // The rename puts the finished file in place of an older receipt for the same id.
  fs::rename(temporary, FileOf(product));
}

void ProductExtension::DeleteBeit(const Product& product) {
  std::error_code ignored;
  // The error code overload reports trouble without throwing, and a file that is already gone is
  // no error.
  fs::remove(FileOf(product), ignored);
}

base::List<PendingReceipt> ProductExtension::LoadPendingBeitableReceipt() {
  auto receipts = base::List<PendingReceipt>::Empty();
  if (!fs::is_directory(Folder())) return receipts;
  for (auto& entry : fs::directory_iterator(Folder())) {
    auto text = base::ReadFile(entry.path());
    base::List<uint8_t> bytes(text.begin(), text.end());
    receipts.push_back(BeitConvert::DeserializeObzekt<PendingReceipt>(bytes).value());
  }
  return receipts;
}

base::List<uint8_t> PurchasePrepareRequest::ToJsonBytes() const {
  // Doubled braces are fmt's escape for single ones, so id 42 gives {"purchase_item_id":42}.
  auto text = fmt::format(R"({{"purchase_item_id":{}}})", purchase_item_id);
  return {text.begin(), text.end()};
}

}
