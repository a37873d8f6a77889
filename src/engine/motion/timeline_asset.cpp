/*
 * Reads markers of different kinds and prepares a loaded timeline for playback. OnLoaded sorts
 * clips and markers, fills in lengths, merges the markers of all tracks into one list and derives
 * the duration. TimelinePlayer relies on this order for its binary searches and for finding the
 * previous clip.
 */
#include "engine/motion/timeline_asset.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

#include <algorithm>

void TimelineMarker::ReadText(const TextValue& text, const FieldReader& reader) {
    if (text.kind != TextValue::Record) reader.Fail(text, "expected a marker");
    TextFields fields;
    // The kind selects the reader and is kept from it; the other fields are passed on.
    std::string kind = "SignalEmitter";
    for (const TextField& field : text.fields) {
        if (field.name == "kind") kind = field.value.text;
        else fields.push_back(field);
    }
    const auto& readers = SignalTypes::Instance().readers;
    if (!readers.contains(kind)) reader.Fail(text, "unknown kind of marker " + kind);
    signal = readers.at(kind)(fields, reader);
}

const TimelineTrack* TimelineAsset::FindTrack(std::string_view trackName) const {
    const auto found = std::ranges::find(tracks, trackName, &TimelineTrack::name);
    return found == tracks.end() ? nullptr : &*found;
}

void TimelineAsset::OnLoaded() {
    float end = 0;
    for (TimelineTrack& track : tracks) {
        if (track.kind == TrackKind::Animation)
            std::erase_if(track.clips, [](const TimelineClip& clip) { return !clip.animation; });
        std::ranges::stable_sort(track.clips, {}, &TimelineClip::start);
        std::ranges::stable_sort(track.markers, {}, [](const auto& marker) { return marker.signal->markerTime; });
        for (TimelineClip& clip : track.clips) {
            // An animation takes precedence over a sound. A length given in the file is kept.
            if (clip.length <= 0 && clip.animation) clip.length = clip.animation->length;
            if (clip.length <= 0 && clip.sound) clip.length = static_cast<float>(clip.sound->Length());
            end = std::max(end, clip.End());
        }
        for (const TimelineMarker& marker : track.markers) signals.push_back(marker.signal.get());
    }
    // Stable, so markers at the same time are sent in the order of their tracks.
    std::ranges::stable_sort(signals, {}, &SignalEmitter::markerTime);
    // If the last clip ends at 3.5 and the last marker is at 4, the duration is 4. A duration
    // given in the file wins.
    if (duration <= 0) duration = signals.empty() ? end : std::max(end, signals.back()->markerTime);
}

GATHERED(TextTypes& types) { types.AddRecord<TimelineAsset>("TimelineAsset"); }
