// An asset that contains a song.
#pragma once

#include "base/names.h"
#include "engine/audio/audio_clip.h"

struct AudioClipWrapper : DataAsset {
    std::shared_ptr<::AudioClip> AudioClip;
    FIELDS(AudioClip)
};
