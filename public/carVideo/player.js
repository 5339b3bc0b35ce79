/**
 * Plays a video over the whole of `place`, at once and one time, with its captions on.
 *
 * The authorisation of the stand-in's video service is the address of the file. A service whose videos need a player
 * of their own gets it here: the build for it replaces this file with one that starts that player from the same
 * options (mp4, qualities in ascending order, texts in "zh-cn").
 */
export function play(place, { playAuth, cover, captions }) {
  const video = Object.assign(document.createElement('video'), {
    src: playAuth,
    poster: cover,
    controls: true,
    playsInline: true,
    preload: 'auto',
  })
  video.style.cssText = 'display: block; width: 100%; height: 100vh; object-fit: contain'
  if (captions.address) {
    const { label, language: srclang, address: src } = captions
    video.append(
      Object.assign(document.createElement('track'), {
        kind: 'captions',
        label,
        srclang,
        src,
        default: true,
      }),
    )
  }
  place.append(video)
  // Where a browser wants a tap first, the controls are there for it.
  video.play().catch(() => {})
}
