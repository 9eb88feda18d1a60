#include "core/QueltoSharp/JniHelperEx.h"

namespace QueltoSharp {

void JniHelperEx::InitiateNDK() {
  if (!Bridge) return;
  auto activity = Bridge->CurrentActivity();
  auto getAssets = Bridge->GetMethod(activity, "getAssets", "()Landroid/content/res/AssetManager;");
  auto assets = Bridge->CallObjectMethod(activity, getAssets);
  AssetManager = Bridge->NewGlobalRef(assets);

  auto plugin = Bridge->FindClass("net/lumicot/quelto/JavaDelegaty");
  PluginClass = Bridge->NewGlobalRef(plugin);
  auto store = Bridge->GetStaticMethod(PluginClass, "storeAssetManager", "(Ljava/lang/Object;)V");
  Bridge->CallStaticVoidMethod(PluginClass, store, AssetManager);
}

std::unique_ptr<UltraQueltoStream> JniHelperEx::OpenStream(const std::string& path) {
  if (!Bridge || !PluginClass) throw base::IOException("Only an Android application has packaged files");
  auto open = Bridge->GetStaticMethod(PluginClass, "openStream", "(Ljava/lang/Object;Ljava/lang/String;)J");
  int64_t handle = Bridge->CallStaticLongMethod(PluginClass, open, AssetManager, Bridge->NewString(path));
  if (handle == 0) throw base::IOException("getAssets RETURN NULL");
  return std::make_unique<UltraQueltoStream>(reinterpret_cast<native::Stream*>(handle));
}

}
