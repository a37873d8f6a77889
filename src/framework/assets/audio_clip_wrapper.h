// A song as an asset of its own, which can be loaded by its address.
#pragma once

#include "base/names.h"
#include "engine/audio/audio_clip.h"

struct AudioClipWrapper : DataAsset {
    std::shared_ptr<::AudioClip> AudioClip;
    FIELDS(AudioClip)
};
