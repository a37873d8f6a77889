// The look of a mesh: a shader and its values.
//
//     Material {                                  # Hull.mat
//         shader = "Lit"
//         keywords = [ "_PAINT_ON" ]
//         _BaseMap = "Assets/Example/Hull.png"    # a picture
//         _PaintColor = (0.2, 0.4, 0.6)
//     }
#pragma once

#include <set>
#include <string>
#include <variant>
#include <vector>

#include "base/singleton.h"
#include "engine/assets/asset.h"
#include "engine/draw/image.h"

// Returns a number for the name of a shader value, at least 1.
int ShaderPropertyId(const std::string& name);
const std::string& ShaderPropertyName(int id);

// Integers are stored as floats, colours and vectors as four floats.
using ShaderValue = std::variant<float, Vector4, Matrix, std::shared_ptr<Image>>;

class ShaderValues {
public:
    void Set(int property, ShaderValue value);
    void Set(int property, const Color& color) { Set(property, Vector4(color.r, color.g, color.b, color.a)); }
    void Set(const std::string& property, ShaderValue value) { Set(ShaderPropertyId(property), std::move(value)); }
    void Set(const std::string& property, const Color& color) { Set(ShaderPropertyId(property), color); }

    const ShaderValue* Find(int property) const;
    bool Has(int property) const { return Find(property); }
    float GetFloat(int property) const;  // 0 if it is not set
    Color GetColor(int property) const;  // white if it is not set
    Vector4 GetVector(int property) const;
    std::shared_ptr<Image> GetTexture(int property) const;

    // The vector named like the texture plus "_ST" stores scale and offset of texture coordinates.
    void SetTextureScale(int texture, const Vector2& scale);
    void SetTextureOffset(int texture, const Vector2& offset);
    Vector4 GetTextureScaleOffset(int texture) const;

    bool IsEmpty() const { return mValues.empty(); }
    void Clear() { mValues.clear(); }

private:
    std::vector<std::pair<int, ShaderValue>> mValues;
};

struct Material : Asset, ShaderValues {
    std::string shader = "Lit";
    std::set<std::string> keywords;

    void SetKeyword(const std::string& keyword, bool on) {
        on ? (void)keywords.insert(keyword) : (void)keywords.erase(keyword);
    }
};

std::shared_ptr<Asset> LoadMaterial(const std::string& bytes, const std::string& path);

// Values and keywords for all shaders. A material's values override them.
struct GlobalShaderValues : ShaderValues, Singleton<GlobalShaderValues> {
    std::set<std::string> keywords;
};
