/*
 * Writes each event as one log line. Both purchase forms end in SendEvent, so they too are dropped
 * until CreateAttributionObject has run.
 */
#include "client/Common/Platform/AttributionManager.h"

#include <fmt/format.h>

#include "base/Format.h"
#include "base/Log.h"

namespace Vorn {

void AttributionManager::SendEvent(const std::string& eventId, const Values& values) {
  if (!isCreated_) return;
  auto line = "[Attribution] " + eventId;
  // The pairs keep the order given, so a purchase lists its revenue before its currency.
  for (auto& [name, value] : values) line += fmt::format(" {}={}", name, value);
  base::Log::Info(line);
}

void AttributionManager::SendPurchaseEvent(const Product& product) {
  SendPurchaseEvent(product.localizedPrice, product.isoCurrencyCode);
}

void AttributionManager::SendPurchaseEvent(double revenue, const std::string& currency) {
  SendEvent("purchase", {{"revenue", base::Format("{0}", revenue)}, {"currency", currency}});
}

}
