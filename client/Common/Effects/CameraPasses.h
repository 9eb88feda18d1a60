#pragma once

// What happens to a camera's picture after it is drawn: the blur pass, and the look of a worn video tape.
//
// While any BlurObject is shown, every camera's picture is blurred into the texture "_blurTexture", which all
// shaders can read. An element on a canvas that is drawn later shows it as frosted glass:
//
//   Glass
//     + Image sprite=cut-shape material=materials/frosted
//     + BlurObject

#include <array>
#include <map>

#include "engine/Core/Object.h"
#include "engine/Draw/Graphics.h"

namespace Vorn {

// Blurs a picture three times: at half, quarter and full size with the usual down-sampling.
class BlurRenderPass {
public:
  using Target = std::shared_ptr<engine::RenderTarget>;

  BlurRenderPass(std::shared_ptr<engine::Material> blurMat, float offset, std::string targetTextureName,
                 int32_t downSample);

  // None is the window.
  void SetSource(Target target) { source = std::move(target); }
  // Chooses the targets for a picture of that size. They are kept for the next picture of the same size.
  void Configure(int width, int height);
  void Execute();

  Target tempRT1, tempRT2, destination;

private:
  std::shared_ptr<engine::Material> _blurMat;
  float _offset;
  std::string _targetTextureName;
  int32_t _downSample;
  Target source;
  std::map<std::pair<int, int>, std::array<Target, 3>> targets_;
};

class BlurRenderFeature {
public:
  // The pass runs only while this is true.
  static inline bool isRendering = false;

  std::shared_ptr<engine::Material> _blurMat =
      std::make_shared<engine::Material>("Blur", engine::Blend::Replace);
  float _offset = 6;
  std::string targetTextureName = "_blurTexture";
  int32_t downSample = 2;
  std::unique_ptr<BlurRenderPass> renderPass;

  // Makes the pass from the settings.
  void Create();
  // For a camera that has drawn everything, what is transparent included.
  void AddRenderPasses(const engine::View& view);
};

class BlurObject : public engine::Component {
public:
  // How many are shown.
  static inline int32_t blurCnt = 0;

  void OnEnabled() override;
  void OnDisabled() override;

private:
  // Shared by all that are shown, so that its targets go with the last of them.
  std::shared_ptr<BlurRenderFeature> feature_;
};

// Beside a camera: colours bleed and fringe, and scan lines show.
class ZelkVideo : public engine::Component {
public:
  // "Focus": how far colours bleed, as a fraction of 0.04 of the width.
  float ﾌｫーｶｽ = 0.5f;
  // "Chromatic aberration", "scan line": their strengths.
  float 色収差 = 0.5f, ｽｷｬﾝﾗｲﾝ = 0.5f;
  // "Afterimage", "sonar noise": not used by the effect.
  float 残像 = 0;
  bool 魚探ﾉｲｽﾞ = false;
  FIELDS(ﾌｫーｶｽ, 色収差, ｽｷｬﾝﾗｲﾝ, 残像, 魚探ﾉｲｽﾞ)

  void OnCreated() override;

  // The material, with the values for a picture of that width.
  const std::shared_ptr<engine::Material>& MaterialFor(int width);

private:
  std::shared_ptr<engine::Material> _material;
  std::shared_ptr<engine::RenderTarget> source_ = std::make_shared<engine::RenderTarget>(1, 1);
};

}
