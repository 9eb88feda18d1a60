#pragma once

namespace Vorn {

// Tells SceneApiLoader what each scene asks of the server before it opens.
void RegisterSceneApis();

}
