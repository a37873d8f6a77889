// A song as a separate asset, which can be loaded by its path.
#pragma once

#include "base/names.h"
#include "engine/audio/audio_clip.h"

struct AudioClipWrapper : DataAsset {
    std::shared_ptr<::AudioClip> AudioClip;
    FIELDS(AudioClip)
};
