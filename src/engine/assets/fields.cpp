#include "engine/assets/fields.h"

#include "engine/scene/scene_object.h"

std::vector<float> FieldReader::Numbers(const TextValue& value, size_t least, size_t most) const {
    if (value.kind != TextValue::Tuple || value.items.size() < least || value.items.size() > most)
        Fail(value, fmt::format("expected {} numbers in round brackets", least));
    std::vector<float> numbers;
    for (const TextValue& item : value.items) numbers.push_back(static_cast<float>(Number(item)));
    return numbers;
}

SceneObject* FieldReader::Object(const TextValue& reference) const {
    if (reference.kind != TextValue::Reference || !mRoot) Fail(reference, "expected an object of this file");
    SceneObject* object = reference.text.empty() ? mRoot : mRoot->FindChild(reference.text);
    if (!object) Fail(reference, "no object " + reference.text);
    return object;
}

void FieldReader::Fail(const TextValue& value, const std::string& what) const {
    throw std::runtime_error(fmt::format("{}, line {}: {}", mFile, value.line, what));
}
