/*
 * Carries effect settings between a component's fields and a material's values and keywords. Each
 * Effect joins an on/off flag with a list of numeric properties, and its closures refer to the
 * fields themselves, so loading and saving work on them directly. InitializeSerializedProperties
 * goes from material to fields, UpdateMaterialProperties from fields to material. The image and
 * particle classes supply the material: on first use each replaces the shared one with an instance
 * of its own, so that changes stay with that one object.
 */
#include "client/Common/Effects/UnifiedShader.h"

#include <cctype>

#include "engine/Effects/Effect.h"
#include "engine/Ui/Image.h"

namespace UnifiedShader {

using engine::Material;
using engine::Property;

// The number lets the state be read back from the material, and the keyword switches the shader's
// variant; they are set together so that they agree.
void Extensions::SetBool(Material& material, Property id, bool value, std::string_view keyword) {
  material.Set(id, value ? 1.0f : 0.0f);
  material.SetKeyword(keyword, value);
}

// The flag is captured by reference, so IsEnabled reports its present value and the flag has to
// outlive this object.
ControlPropertyData::ControlPropertyData(const char* property, const bool& isEnabled)
    : keyword(std::string(property) + "_ON"), matPropId(property),
      IsEnabled([&isEnabled] { return isEnabled; }) {
  // "_Distortion" ends up as "_DISTORTION_ON". The cast is needed because toupper is undefined for
  // negative values, which a plain char can hold.
  for (char& letter : keyword) letter = char(std::toupper(uint8_t(letter)));
}

// A material that doesn't carry a value leaves the field as it is.
ControlProperty::ControlProperty(const char* property, const bool& isEnabled, float& value)
    : ControlPropertyData(property, isEnabled) {
  GetValue = [&value](const Material& material, Property id) {
    if (material.Find(id)) value = material.GetFloat(id);
  };
  // The keyword is ignored, as only an effect's main flag switches one.
  SetValue = [&value](Material& material, Property id, std::string_view) { material.Set(id, value); };
}

ControlProperty::ControlProperty(const char* property, const bool& isEnabled, engine::Vec2& value)
    : ControlPropertyData(property, isEnabled) {
  GetValue = [&value](const Material& material, Property id) {
    if (material.Find(id)) value = engine::Vec2(material.GetVector(id));
  };
  SetValue = [&value](Material& material, Property id, std::string_view) {
    // The material keeps the pair as four numbers; the last two are written as 0 and ignored on
    // reading.
    material.Set(id, engine::Vec4(value, 0, 0));
  };
}

void ControlProperty::InitializePropertyValue(const Material& material) const {
  if (IsEnabled()) GetValue(material, matPropId);
}

// With its flag off a property is not written, and the material keeps the value it had.
void ControlProperty::UpdatePropertyValue(Material& material) const {
  if (IsEnabled()) SetValue(material, matPropId, keyword);
}

Effect::Effect(const char* property, bool& isOn, std::vector<ControlProperty> values)
    : ControlPropertyData(property, isOn), controlProperties(std::move(values)) {
  GetValue = [&isOn](const Material& material, Property id) { isOn = Extensions::GetBool(material, id); };
  SetValue = [&isOn](Material& material, Property id, std::string_view word) {
    Extensions::SetBool(material, id, isOn, word);
  };
}

void Effect::InitializePropertiesValue(const Material& material) const {
  // Has to come first: it writes the very flag that IsEnabled tests on the next line.
  GetValue(material, matPropId);
  if (!IsEnabled()) return;
  for (auto& property : controlProperties) property.InitializePropertyValue(material);
}

void Effect::UpdatePropertiesValue(Material& material) const {
  // Written even when the effect is off, since that is what clears its keyword. The numeric values
  // are then left as they are.
  SetValue(material, matPropId, keyword);
  if (!IsEnabled()) return;
  for (auto& property : controlProperties) property.UpdatePropertyValue(material);
}

const std::vector<Effect>& UnifiedShader::effects() {
  // Built on the first call and kept. The entries refer to the fields rather than holding their
  // values, so later changes to a field need no rebuild.
  if (!_effects.empty()) return _effects;
  _effects = {
      {"_Distortion",
       distort,
       {{"_DistortionStrength", enableDistortStrength, distortStrength},
        {"_DistortionScrollVelocity", enableDistortScrollVelocity, distortScrollVelocity},
        {"_DistortionRotationVelocity", enableDistortRotationVelocity, distortRotationVelocity},
        {"_DistortionScalingVelocity", enableDistortScalingVelocity, distortScalingVelocity}}},
      {"_RGBShift",
       RGBShift,
       {{"_RGBShiftAmountR", enableRGBShiftAmountR, RGBShiftAmountR},
        {"_RGBShiftAmountG", enableRGBShiftAmountG, RGBShiftAmountG},
        {"_RGBShiftAmountB", enableRGBShiftAmountB, RGBShiftAmountB}}},
      {"_Pixelation", pixelation, {{"_PixelationSteps", enablePixelationSteps, pixelationSteps}}},
      {"_Dissolve",
       dissolve,
       {{"_DissolveThreshold", enableDissolveThreshold, dissolveThreshold},
        {"_DissolveTexLerp", enableDissolveTexPickRatio, dissolveTexPickRatio},
        {"_DissolveTolerance", enableDissolveTolerance, dissolveTolerance}}},
      {"_Mask", mask, {{"_MaskDensity", enableMaskDensity, maskDensity}}},
  };
  return _effects;
}

void UnifiedShader::InitializeSerializedProperties(const Material& material) {
  for (auto& effect : effects()) effect.InitializePropertiesValue(material);
}

void UnifiedShader::UpdateMaterialProperties(Material& material) {
  for (auto& effect : effects()) effect.UpdatePropertiesValue(material);
  engine::Object::NoteChange();
}

std::shared_ptr<Material> UnifiedShader::InstanceOf(const std::shared_ptr<Material>& shared) {
  // With no shared material to copy a new one is made, so callers get something to write to either
  // way.
  auto instance = shared ? shared->Copy() : std::make_shared<Material>("Unified");
  instance->name += " (Instance)";
  return instance;
}

Material& UnifiedShaderUIImage::material() {
  if (instance_) return *instance_;
  auto* image = Owner().Get<engine::Image>();
  // Kept so that OnDestroyed can give the image its earlier material back.
  defaultMaterial = image ? image->GetMaterial() : nullptr;
  instance_ = InstanceOf(defaultMaterial);
  if (image) image->SetMaterial(instance_);
  return *instance_;
}

void UnifiedShaderUIImage::OnDestroyed() {
  auto* image = Owner().Get<engine::Image>();
  // Acts only if an instance was made. Otherwise defaultMaterial was never filled in, and the
  // image would lose the material it has.
  if (image && std::exchange(instance_, nullptr)) image->SetMaterial(std::move(defaultMaterial));
}

Material& UnifiedShaderParticle::material() {
  // Later calls have to return the same instance, or values already written to it would be lost.
  if (instance_) return *instance_;
  auto* particles = Owner().Get<engine::Effect>();
  instance_ = InstanceOf(particles ? particles->material : nullptr);
  if (particles) particles->material = instance_;
  return *instance_;
}

void UnifiedShaderParticle::OnDestroyed() {
  auto* particles = Owner().Get<engine::Effect>();
  // A material that was never replaced by an instance is left in place.
  if (particles && std::exchange(instance_, nullptr)) particles->material = nullptr;
}

}
