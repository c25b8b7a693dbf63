#pragma once

#include <memory>

#include "engine/graphics/paint/Crew.h"
#include "engine/graphics/paint/Raster.h"
#include "engine/media/IFrameSource.h"
#include "engine/scene/Component.h"

namespace engine {

class Picture;
class Texture;

// Plays an animation or a film on the picture of its object, in exactly the pixels that this covers. While one frame
// shows, another thread draws the next. Left alone it shows nothing; it stands still while it is switched off.
class MovingPicture : public Component {
public:
    // A new one begins at its start, and waits for Play. None clears the picture.
    void SetSource(std::shared_ptr<IFrameSource> source);
    // From where it stands.
    void Play() { m_IsPlaying = true; }
    void Pause() { m_IsPlaying = false; }
    void ShowAt(float seconds) { m_Seconds = seconds; }

    bool IsPlaying() const { return m_IsPlaying; }
    float Seconds() const { return m_Seconds; }

    bool m_Loops = false;
    // Shows only each of so many frames, which spares the processor as much.
    int m_Stride = 1;

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    struct Shot;

    std::shared_ptr<Shot> Begin(int frame, RasterSize size);

    std::shared_ptr<IFrameSource> m_Source;
    bool m_IsPlaying = false;
    float m_Seconds = 0;
    // The one that shows, and the one that comes after it.
    std::shared_ptr<Shot> m_Shown;
    std::shared_ptr<Shot> m_Next;
    const Texture* m_Texture = nullptr;
    Crew m_Crew{1};
};

}  // namespace engine
