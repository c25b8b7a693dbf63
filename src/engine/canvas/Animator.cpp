/*
 * Moves each named clip along a share from 0 to 1 and hands that share to the clip's pose. The
 * setters pick a share and a direction, Update carries it on by the frame's time, and both pose
 * the object through Show. A track with direction 0 rests and is skipped by Update.
 */
#include "engine/canvas/Animator.h"

#include <fmt/core.h>

#include <utility>

#include "engine/core/Math.h"
#include "engine/core/Time.h"

namespace engine {

int Animator::GetInteger(std::string_view name) const {
    const auto found = m_Values.find(name);
    return found == m_Values.end() ? 0 : found->second;
}

bool Animator::IsPlaying(std::string_view name) const {
    return Find(name) && Find(name)->direction != 0;
}

float Animator::LengthOf(std::string_view name) const {
    return Find(name) ? Find(name)->clip.seconds : 0;
}

float Animator::RemainingSeconds() const {
    float longest = 0;
    for (const auto& [name, track] : m_Tracks) {
        if (track.direction == 0 || track.clip.loops) continue;
        // A clip of 2 seconds that stands at 0.25 has 1.5 seconds left forwards, and 0.5
        // backwards.
        longest = std::max(longest, track.clip.seconds * (track.direction > 0 ? 1 - track.done : track.done));
    }
    return longest;
}

void Animator::Add(std::string name, AnimationClip clip) {
    // Read before the clip is moved away. While the animator is not running, the start is left to
    // OnEnable.
    const bool plays = clip.playsByItself && IsRunning();
    m_Tracks[name] = {std::move(clip)};
    if (plays) SetTrigger(name);
}

void Animator::SetTrigger(std::string_view name) {
    if (Track* track = Find(name)) Show(*track, 0, 1);
}

void Animator::SetBool(std::string_view name, bool value) {
    m_Values[std::string(name)] = value;
    Track* const track = Find(name);
    if (!track) return;
    if (track->clip.loops && !value) return Show(*track, 0, 0);
    // One that already stands at the wanted end is posed again but stays at rest, so its onEnd is
    // not raised a second time.
    const bool isThere = track->done == (value ? 1 : 0) && !track->clip.loops;
    Show(*track, track->done, isThere ? 0 : value ? 1 : -1);
}

void Animator::JumpToBool(std::string_view name, bool value) {
    // With the share already at its goal, SetBool finds nothing left to run and only poses it. A
    // loop starts from 0 instead.
    if (Track* track = Find(name)) track->done = value && !track->clip.loops ? 1 : 0;
    SetBool(name, value);
}

void Animator::SetInteger(std::string_view name, int value) {
    const auto clipOf = [name](int number) { return fmt::format("{}.{}", name, number); };
    const int before = std::exchange(m_Values[std::string(name)], value);
    // The same number again leaves a running clip alone, but replays one that has ended.
    if (before == value && IsPlaying(clipOf(value))) return;
    // Only a clip that is still moving is put back to its start; one that has ended keeps its last
    // pose.
    if (Track* old = Find(clipOf(before)); old && old->direction != 0) Show(*old, 0, 0);
    SetTrigger(clipOf(value));
}

void Animator::Stop() {
    for (auto& [name, track] : m_Tracks) track.direction = 0;
}

void Animator::OnEnable() {
    for (auto& [name, track] : m_Tracks) {
        if (track.clip.playsByItself) Show(track, 0, 1);
    }
}

void Animator::Update() {
    for (auto& [name, track] : m_Tracks) {
        // Asked anew for each track, since a pose or an onEnd may switch the animator off halfway
        // through.
        if (track.direction == 0 || !IsRunning()) continue;
        const float done = track.done + track.direction * DivideOr(Time::DeltaTime(), track.clip.seconds, 1);
        const bool ends = track.direction > 0 ? done >= 1 : done <= 0;
        if (track.clip.loops) {
            Show(track, Repeat(done, 1), track.direction);
        } else {
            Show(track, Clamp01(done), ends ? 0 : track.direction);
        }
        // Comes after Show, so that a handler which starts the clip again is not overwritten. A
        // loop gets here at the end of each round.
        if (ends && track.clip.onEnd) track.clip.onEnd();
    }
}

const Animator::Track* Animator::Find(std::string_view name) const {
    const auto found = m_Tracks.find(name);
    return found == m_Tracks.end() ? nullptr : &found->second;
}

Animator::Track* Animator::Find(std::string_view name) {
    return const_cast<Track*>(std::as_const(*this).Find(name));
}

void Animator::Show(Track& track, float done, float direction) {
    track.done = done;
    track.direction = direction;
    const bool atAnEnd = done == 0 || done == 1;
    if (track.clip.pose) {
        // The ends are passed on exactly, without easing, so a finished clip rests on its very
        // first or last pose.
        track.clip.pose(Object(), atAnEnd ? done : Interpolation::Interpol(track.clip.easing, done, 0, 1, 1));
    }
}

}  // namespace engine
