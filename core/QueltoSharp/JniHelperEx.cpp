/*
 * Gets the activity's asset manager from Java, hands it to a Java class and has that class open
 * packaged files as native streams. InitiateNDK must run before OpenStream, which relies on the
 * two references that it stores.
 */
#include "core/QueltoSharp/JniHelperEx.h"

#include <fmt/format.h>

namespace QueltoSharp {
namespace {

// What Java answered, noted under that name.
JavaBridge::Ref Noted(const char* name, JavaBridge::Ref answer) {
  JniHelperEx::Bridge->Log(fmt::format("{} C={}", name, reinterpret_cast<intptr_t>(answer)));
  return answer;
}

}

void JniHelperEx::InitiateNDK() {
  if (!Bridge) return;
  auto activity = Bridge->CurrentActivity();
  auto getAssets = Bridge->GetMethod(activity, "getAssets", "()Landroid/content/res/AssetManager;");
  auto assets = Noted("assetManager", Bridge->CallObjectMethod(activity, getAssets));
  // JNI's local references end when the native call returns to Java, so only a global one may be
  // kept in a static.
  AssetManager = Noted("NewGlobalRef", Bridge->NewGlobalRef(assets));

  auto plugin = Noted("pluginClass", Bridge->FindClass("net/lumicot/quelto/JavaDelegaty"));
  PluginClass = Bridge->NewGlobalRef(plugin);
  auto store = Noted("storeAssetManager",
                     Bridge->GetStaticMethod(PluginClass, "storeAssetManager", "(Ljava/lang/Object;)V"));
  Bridge->CallStaticVoidMethod(PluginClass, store, AssetManager);
}

std::unique_ptr<UltraQueltoStream> JniHelperEx::OpenStream(const std::string& path) {
  if (!Bridge || !PluginClass) throw base::IOException("Only an Android application has packaged files");
  auto open = Noted("openStream", Bridge->GetStaticMethod(PluginClass, "openStream",
                                                          "(Ljava/lang/Object;Ljava/lang/String;)J"));
  // Java answers with the address of a native stream as a long. 0 stands for no stream and becomes
  // an exception, so a null handle is never wrapped.
  int64_t handle = Bridge->CallStaticLongMethod(PluginClass, open, AssetManager, Bridge->NewString(path));
  if (handle == 0) throw base::IOException("getAssets RETURN NULL");
  return std::make_unique<UltraQueltoStream>(reinterpret_cast<native::Stream*>(handle));
}

}
