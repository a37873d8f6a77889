// A fixture for objects and assets that a test defines as text, with frames stepped by the test.
#pragma once

#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "engine/text_source.h"

#define EXPECT_AT(actual, ...) \
    EXPECT_LT(glm::distance(Vector3(actual), Vector3(__VA_ARGS__)), 0.002f) << Written(Vector3(actual))

inline std::string Written(const Vector3& place) { return fmt::format("({}, {}, {})", place.x, place.y, place.z); }

struct TextScene : testing::Test {
    TextScene() {
        AddAssetTypes();
        Assets::Instance().Open(source);
    }
    ~TextScene() override { DestroySingletons(); }

    template <class T>
    std::shared_ptr<T> Load(const std::string& path, const std::string& text) {
        source->files[path] = text;
        auto asset = Assets::Instance().Load<T>(path);
        Need(asset.get(), "the test's asset");
        return asset;
    }

    SceneObject& Make(const std::string& text) {
        return SceneObject::Instantiate(*Load<Prefab>(fmt::format("{}.prefab", source->files.size()), text)->root);
    }

    static void Step(double seconds, int frames = 1) {
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(seconds);
    }

    std::shared_ptr<TextSource> source = std::make_shared<TextSource>();
};
