// Fills the FIELDS of components and records from text files.
#pragma once

#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "base/names.h"
#include "base/tracked.h"
#include "engine/assets/assets.h"
#include "engine/assets/text_file.h"
#include "engine/math.h"

class SceneObject;

template <class T>
inline constexpr bool kIsVector = false;
template <class T>
inline constexpr bool kIsVector<std::vector<T>> = true;
template <class T>
inline constexpr bool kIsRef = false;
template <class T>
inline constexpr bool kIsRef<Ref<T>> = true;
template <class T>
inline constexpr bool kIsShared = false;
template <class T>
inline constexpr bool kIsShared<std::shared_ptr<T>> = true;

template <class T>
T* ComponentOf(SceneObject& object);  // defined in engine/scene/scene_object.h

class FieldReader {
public:
    // References such as @Barrels/Exit are paths below `root`. If it is null, they are errors.
    FieldReader(std::string file, SceneObject* root) : mFile(std::move(file)), mRoot(root) {}

    template <HasFields T>
    void ReadAll(const TextFields& fields, T& object) const {
        for (const auto& [name, value] : fields) {
            bool known = false;
            ForEachField(object, [&, &name = name, &value = value](const std::string& field, auto& member) {
                if (field != name) return;
                known = true;
                Read(value, member);
            });
            if (!known) Fail(value, "unknown field " + name);
        }
    }

    template <class T>
    void Read(const TextValue& value, T& field) const {
        if constexpr (std::is_same_v<T, bool>) {
            if (value.kind == TextValue::Number) field = value.number != 0;
            else if (value.text == "true" || value.text == "false") field = value.text == "true";
            else Fail(value, "expected true or false");
        } else if constexpr (std::is_arithmetic_v<T>) {
            field = static_cast<T>(Number(value));
        } else if constexpr (std::is_enum_v<T>) {
            if (value.kind == TextValue::Number) {
                field = static_cast<T>(static_cast<int>(value.number));
            } else {
                const auto known = EnumValue<T>(value.text);
                if (!known) Fail(value, "unknown name " + value.text);
                field = *known;
            }
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (value.kind != TextValue::Text) Fail(value, "expected a text");
            field = value.text;
        } else if constexpr (std::is_same_v<T, Color>) {
            const auto numbers = Numbers(value, 3, 4);
            field = {numbers[0], numbers[1], numbers[2], numbers.size() > 3 ? numbers[3] : 1};
        } else if constexpr (std::is_same_v<T, Quaternion>) {  // text files contain rotations as three angles
            const auto angles = Numbers(value, 3, 3);
            field = FromEuler({angles[0], angles[1], angles[2]});
        } else if constexpr (requires {
                                 field.length();
                                 field[0] = 0.0f;
                             }) {
            const auto numbers = Numbers(value, field.length(), field.length());
            for (int i = 0; i < field.length(); ++i) field[i] = numbers[i];
        } else if constexpr (kIsVector<T>) {
            if (value.kind != TextValue::List) Fail(value, "expected a list");
            field.clear();
            for (const TextValue& item : value.items) {
                typename T::value_type element{};
                Read(item, element);
                field.push_back(std::move(element));
            }
        } else if constexpr (kIsRef<T>) {
            ReadReference(value, field);
        } else if constexpr (kIsShared<T>) {
            if (value.kind != TextValue::Text) Fail(value, "expected the path of an asset");
            if (!value.text.empty()) field = Assets::Instance().Load<typename T::element_type>(value.text);
        } else if constexpr (requires { field.ReadText(value, *this); }) {
            field.ReadText(value, *this);  // for types with their own text format, such as Curve
        } else {
            static_assert(HasFields<T>, "this type is not allowed in a text file");
            if (value.kind != TextValue::Record) Fail(value, "expected a record");
            ReadAll(value.fields, field);
        }
    }

    double Number(const TextValue& value) const {
        if (value.kind != TextValue::Number) Fail(value, "expected a number");
        return value.number;
    }

    std::vector<float> Numbers(const TextValue& value, size_t least, size_t most) const;
    SceneObject* Object(const TextValue& reference) const;
    [[noreturn]] void Fail(const TextValue& value, const std::string& what) const;

private:
    template <class T>
    void ReadReference(const TextValue& value, Ref<T>& field) const {
        SceneObject* object = Object(value);
        if constexpr (std::is_same_v<T, SceneObject>) {
            field = object;
        } else {
            field = ComponentOf<T>(*object);
            if (!field) Fail(value, "this object has no such component");
        }
    }

    std::string mFile;
    SceneObject* mRoot;
};

// Maps the objects of a copied tree to their copies.
using CopiedThings = std::map<const Tracked*, Tracked*>;

template <class T>
void PointIntoCopy(Ref<T>& field, const CopiedThings& copies) {
    T* const original = field;
    if (const auto found = copies.find(original); found != copies.end()) field = static_cast<T*>(found->second);
}

template <class T>
void PointIntoCopy(T& field, const CopiedThings& copies) {
    if constexpr (kIsVector<T>) {
        if constexpr (!std::is_arithmetic_v<typename T::value_type>)
            for (auto& item : field) PointIntoCopy(item, copies);
    } else if constexpr (HasFields<T>) {
        ForEachField(field, [&](const std::string&, auto& member) { PointIntoCopy(member, copies); });
    }
}
