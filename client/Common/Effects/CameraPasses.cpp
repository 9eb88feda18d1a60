#include "client/Common/Effects/CameraPasses.h"

#include <cmath>

#include "engine/View/Camera.h"

namespace Vorn {

using namespace engine;

namespace {

// Window sizes come and go while a window is dragged; more sizes than cameras are not worth keeping.
constexpr std::size_t MostBlurSizes = 8;

std::shared_ptr<BlurRenderFeature> SharedFeature() {
  static std::weak_ptr<BlurRenderFeature> running;
  if (auto feature = running.lock()) return feature;
  auto feature = std::make_shared<BlurRenderFeature>();
  feature->Create();
  Camera::AnyDrawn().Add(feature,
                         [self = feature.get()](Camera&, const View& view) { self->AddRenderPasses(view); });
  running = feature;
  return feature;
}

}

BlurRenderPass::BlurRenderPass(std::shared_ptr<engine::Material> blurMat, float offset,
                               std::string targetTextureName, int32_t downSample)
    : _blurMat(std::move(blurMat)), _offset(offset), _targetTextureName(std::move(targetTextureName)),
      _downSample(std::max(downSample, 1)) {}

void BlurRenderPass::Configure(int width, int height) {
  if (targets_.size() > MostBlurSizes) targets_.clear();
  auto& targets = targets_[{width, height}];
  if (!targets[0]) {
    auto smaller = [&](int divisor) {
      return std::make_shared<RenderTarget>(std::max(width / divisor, 1), std::max(height / divisor, 1));
    };
    targets = {smaller(_downSample), smaller(2 * _downSample), smaller(1)};
  }
  tempRT1 = targets[0], tempRT2 = targets[1], destination = targets[2];
}

void BlurRenderPass::Execute() {
  engine::Material::SetGlobal("_offset", _offset);
  // The window can't be read by a shader; the destination holds its copy until the last pass.
  if (!source) Graphics::Copy(nullptr, *destination);
  Graphics::Blit(source ? source : destination, tempRT1, _blurMat);
  Graphics::Blit(tempRT1, tempRT2, _blurMat);
  Graphics::Blit(tempRT2, destination, _blurMat);
  engine::Material::SetGlobal(std::string_view(_targetTextureName), std::shared_ptr<Texture>(destination));
}

void BlurRenderFeature::Create() {
  renderPass = std::make_unique<BlurRenderPass>(_blurMat, _offset, targetTextureName, downSample);
}

void BlurRenderFeature::AddRenderPasses(const View& view) {
  if (!isRendering) return;
  Vec2 size = view.target ? Vec2(view.target->Width(), view.target->Height()) : Graphics::ScreenSize();
  renderPass->SetSource(view.target);
  renderPass->Configure(int(size.x), int(size.y));
  renderPass->Execute();
}

void BlurObject::OnEnabled() {
  blurCnt = std::max(blurCnt, 0) + 1;
  BlurRenderFeature::isRendering = true;
  feature_ = SharedFeature();
}

void BlurObject::OnDisabled() {
  blurCnt = std::max(blurCnt - 1, 0);
  BlurRenderFeature::isRendering = blurCnt > 0;
  feature_ = nullptr;
}

void ZelkVideo::OnCreated() {
  auto* camera = Owner().Get<Camera>();
  if (!camera) return;
  camera->drawn.Add(Life(), [this](const View& view) {
    if (!IsActive()) return;
    Graphics::Copy(view.target, *source_);
    Graphics::Blit(source_, view.target, MaterialFor(source_->Width()));
  });
}

const std::shared_ptr<engine::Material>& ZelkVideo::MaterialFor(int width) {
  // The bleed is sampled about every 2.5 pixels.
  constexpr float widestBleed = 0.04f, pixelsPerTap = 2.5f, widestFringe = 0.0025f;
  if (!_material) _material = std::make_shared<engine::Material>("Zelk/ZelkVideo", Blend::Replace);
  float bleed = ﾌｫーｶｽ * widestBleed, taps = std::ceil(bleed / (pixelsPerTap / float(width)));
  _material->Set("_BleedTaps", taps);
  _material->Set("_BleedDelta", taps > 0 ? bleed / taps : 0.0f);
  _material->Set("_FringeDelta", 色収差 * widestFringe);
  _material->Set("_Scanline", ｽｷｬﾝﾗｲﾝ);
  return _material;
}

}
