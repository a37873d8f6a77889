/*
 * Stores shader values under numbers instead of names. A name gets its number at its first use,
 * and ShaderValues keeps a plain list of numbers with their values, which Set and Find search from
 * the front. The getters return a default if a value is missing or holds another type.
 * LoadMaterial fills such a list from a text file, in which each field except the shader and the
 * keywords becomes a value.
 */
#include "engine/render/material.h"

#include <deque>
#include <unordered_map>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/assets/fields.h"

namespace {

// The name with the number id is names[id - 1]. A deque does not move its elements when it grows
// at the end, so the references that ShaderPropertyName returns stay valid.
struct PropertyNames {
    std::unordered_map<std::string, int> ids;
    std::deque<std::string> names;
};

PropertyNames& Names() {  // never cleared, because components keep the ids
    static PropertyNames names;
    return names;
}

template <class T>
T Get(const ShaderValue* value, T otherwise) {
    const T* found = value ? std::get_if<T>(value) : nullptr;
    return found ? *found : otherwise;
}

int ScaleOffsetOf(int texture) { return ShaderPropertyId(ShaderPropertyName(texture) + "_ST"); }

// The form of the text alone decides the type: a number becomes a float, a text an image, and
// anything else has to be a list of two to four numbers.
ShaderValue ReadValue(const TextValue& value, const FieldReader& reader) {
    if (value.kind == TextValue::Number) return static_cast<float>(value.number);
    if (value.kind == TextValue::Text) {
        std::shared_ptr<Image> image;
        reader.Read(value, image);
        return image;
    }
    const auto numbers = reader.Numbers(value, 2, 4);
    Vector4 vector(0, 0, 0, numbers.size() == 3 ? 1 : 0);  // three numbers are an opaque colour
    for (size_t i = 0; i < numbers.size(); ++i) vector[static_cast<int>(i)] = numbers[i];
    return vector;
}

}  // namespace

int ShaderPropertyId(const std::string& name) {
    // The first name gets 1, so 0 is not the number of a name.
    const auto [found, isNew] = Names().ids.try_emplace(name, static_cast<int>(Names().names.size()) + 1);
    if (isNew) Names().names.push_back(name);
    return found->second;
}

// For 0, the subtraction wraps around to the largest size_t, so at() throws.
const std::string& ShaderPropertyName(int id) { return Names().names.at(static_cast<size_t>(id) - 1); }

void ShaderValues::Set(int property, ShaderValue value) {
    for (auto& [id, old] : mValues)
        if (id == property) {
            old = std::move(value);
            return;
        }
    mValues.emplace_back(property, std::move(value));
}

const ShaderValue* ShaderValues::Find(int property) const {
    for (const auto& [id, value] : mValues)
        if (id == property) return &value;
    return nullptr;
}

float ShaderValues::GetFloat(int property) const { return Get(Find(property), 0.0f); }

Vector4 ShaderValues::GetVector(int property) const { return Get(Find(property), Vector4(0)); }

Color ShaderValues::GetColor(int property) const {
    const Vector4 vector = Get(Find(property), Vector4(1));
    return {vector.x, vector.y, vector.z, vector.w};
}

std::shared_ptr<Image> ShaderValues::GetTexture(int property) const {
    return Get(Find(property), std::shared_ptr<Image>());
}

void ShaderValues::SetTextureScale(int texture, const Vector2& scale) {
    const Vector4 now = GetTextureScaleOffset(texture);
    // Scale and offset share one vector, so the old offset in z and w has to be written back with
    // the new scale.
    Set(ScaleOffsetOf(texture), Vector4(scale, now.z, now.w));
}

void ShaderValues::SetTextureOffset(int texture, const Vector2& offset) {
    Set(ScaleOffsetOf(texture), Vector4(Vector2(GetTextureScaleOffset(texture)), offset));
}

Vector4 ShaderValues::GetTextureScaleOffset(int texture) const {
    return Get(Find(ScaleOffsetOf(texture)), Vector4(1, 1, 0, 0));
}

std::shared_ptr<Asset> LoadMaterial(const std::string& bytes, const std::string& path) {
    const auto blocks = ParseTextFile(bytes, path);
    if (blocks.size() != 1 || blocks[0].type != "Material")
        throw std::runtime_error(path + " does not hold one Material");
    const FieldReader reader(path, nullptr);
    auto material = std::make_shared<Material>();
    for (const auto& [name, value] : blocks[0].fields) {
        if (name == "shader") {
            reader.Read(value, material->shader);
        } else if (name == "keywords") {
            std::vector<std::string> keywords;
            reader.Read(value, keywords);
            material->keywords = {keywords.begin(), keywords.end()};
        } else {
            material->Set(name, ReadValue(value, reader));
        }
    }
    return material;
}

GATHERED(Assets& assets) { assets.AddLoader(".mat", LoadMaterial); }
