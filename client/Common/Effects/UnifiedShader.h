#pragma once

// Drives a material of the shader "Unified" from fields, which templates and clips can write. When the
// component starts, the material's switches and values replace the fields; from then on the fields rule. A
// value is only read or written while its effect is on and its own enable flag is set.

#include <functional>

#include "engine/Core/Object.h"
#include "engine/Draw/Material.h"

namespace UnifiedShader {

struct Extensions {
  static bool GetBool(const engine::Material& material, engine::Property id) {
    return material.GetFloat(id) != 0;
  }
  static void SetBool(engine::Material& material, engine::Property id, bool value, std::string_view keyword);
};

// Ties one property of a material to a field.
struct ControlPropertyData {
  ControlPropertyData(const char* property, const bool& isEnabled);

  // The property's name in upper case, with "_ON".
  std::string keyword;
  engine::Property matPropId;
  std::function<bool()> IsEnabled;
  std::function<void(const engine::Material&, engine::Property)> GetValue;
  std::function<void(engine::Material&, engine::Property, std::string_view keyword)> SetValue;
};

// A value that tunes an effect.
struct ControlProperty : ControlPropertyData {
  ControlProperty(const char* property, const bool& isEnabled, float& value);
  ControlProperty(const char* property, const bool& isEnabled, engine::Vec2& value);

  void InitializePropertyValue(const engine::Material& material) const;
  void UpdatePropertyValue(engine::Material& material) const;
};

// A switch with its values.
struct Effect : ControlPropertyData {
  Effect(const char* property, bool& isOn, std::vector<ControlProperty> values);

  void InitializePropertiesValue(const engine::Material& material) const;
  void UpdatePropertiesValue(engine::Material& material) const;

  std::vector<ControlProperty> controlProperties;
};

class UnifiedShader : public engine::Component {
public:
  bool distort = false, RGBShift = false, pixelation = false, dissolve = false, mask = false;
  bool enableDistortStrength = false, enableDistortScrollVelocity = false;
  bool enableDistortRotationVelocity = false, enableDistortScalingVelocity = false;
  bool enableRGBShiftAmountR = false, enableRGBShiftAmountG = false, enableRGBShiftAmountB = false;
  bool enablePixelationSteps = false, enableMaskDensity = false;
  bool enableDissolveThreshold = false, enableDissolveTexPickRatio = false, enableDissolveTolerance = false;
  engine::Vec2 distortStrength{0, 0}, distortScrollVelocity{0, 0};
  float distortRotationVelocity = 0, distortScalingVelocity = 0;
  engine::Vec2 RGBShiftAmountR{0, 0}, RGBShiftAmountG{0, 0}, RGBShiftAmountB{0, 0};
  engine::Vec2 pixelationSteps{16, 16};
  float dissolveThreshold = 0.5f, dissolveTexPickRatio = 0.5f, dissolveTolerance = 0.1f;
  float maskDensity = 1;
  FIELDS(distort, RGBShift, pixelation, dissolve, mask, enableDistortStrength, enableDistortScrollVelocity,
         enableDistortRotationVelocity, enableDistortScalingVelocity, enableRGBShiftAmountR,
         enableRGBShiftAmountG, enableRGBShiftAmountB, enablePixelationSteps, enableMaskDensity,
         enableDissolveThreshold, enableDissolveTexPickRatio, enableDissolveTolerance, distortStrength,
         distortScrollVelocity, distortRotationVelocity, distortScalingVelocity, RGBShiftAmountR,
         RGBShiftAmountG, RGBShiftAmountB, pixelationSteps, dissolveThreshold, dissolveTexPickRatio,
         dissolveTolerance, maskDensity)

  void InitializeSerializedProperties(const engine::Material& material);
  void UpdateMaterialProperties(engine::Material& material);

protected:
  // A copy that only one element uses; a fresh material where it had none.
  static std::shared_ptr<engine::Material> InstanceOf(const std::shared_ptr<engine::Material>& shared);

private:
  const std::vector<Effect>& effects();

  std::vector<Effect> _effects;
};

// For the image on the same object.
class UnifiedShaderUIImage : public UnifiedShader {
public:
  BASE(UnifiedShader)

  void OnStarted() override { InitializeSerializedProperties(material()); }
  void OnFrame() override { UpdateMaterialProperties(material()); }
  void OnDestroyed() override;

  // The image's own copy, made at the first call.
  engine::Material& material();

private:
  std::shared_ptr<engine::Material> defaultMaterial, instance_;
};

// For the particles of the engine::Effect on the same object.
class UnifiedShaderParticle : public UnifiedShader {
public:
  BASE(UnifiedShader)

  void OnStarted() override { InitializeSerializedProperties(material()); }
  void OnFrame() override { UpdateMaterialProperties(material()); }
  void OnDestroyed() override;

  engine::Material& material();

private:
  std::shared_ptr<engine::Material> instance_;
};

}
