import type { BarcodeDetector, BarcodeFormat } from 'barcode-detector/ponyfill'
import readerUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { host } from '.'

export interface ScannedCode {
  /** The kind of code, "qr_code". */
  type: string
  message: string
}

export interface Scanner {
  setTorch(on: boolean): void
  /** Gives the camera back. */
  stop(): void
  /** Goes on after a stop. */
  start(): void
}

const pause = 150
const overrides = { locateFile: () => readerUrl }

/** The reader is large and comes with its first use. */
async function loadDetector(formats: BarcodeFormat[] = ['qr_code']): Promise<BarcodeDetector> {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  prepareZXingModule({ overrides })
  return new BarcodeDetector({ formats })
}

/** Whoever holds the phone over a code need not look whether it was read. */
function beep(): void {
  const speaker = new AudioContext()
  const tone = new OscillatorNode(speaker, { frequency: 2000 })
  tone.connect(speaker.destination)
  tone.start()
  tone.stop(speaker.currentTime + 0.1)
  setTimeout(() => void speaker.close(), 500)
}

/**
 * Shows the camera in `video` and reports the codes that come before it, QR codes unless told otherwise; one that
 * stays there is reported once. `failed` hears that there is no camera, or none that the app may use.
 */
export function openScanner(
  video: HTMLVideoElement,
  onFound: (code: ScannedCode) => void,
  onError: (error: unknown) => void,
  formats?: BarcodeFormat[],
): Scanner {
  let camera: MediaStreamTrack | undefined
  let last = ''
  /** Stands for one scan, from its start to its end. */
  let present: object | undefined

  async function scan(own: object) {
    const stream = await navigator.mediaDevices.getUserMedia({
      // The bars of a long code are too thin for what a camera gives unasked.
      video: { facingMode: 'environment', width: { ideal: 1280 } },
    })
    const [track] = stream.getVideoTracks()
    if (own !== present) return track?.stop()
    camera = track
    video.srcObject = stream
    await video.play()
    const detector = await loadDetector(formats)
    while (own === present) {
      const [code] = await detector.detect(video)
      if (own === present && code && code.rawValue !== last) {
        last = code.rawValue
        void host.vibrate()
        beep()
        onFound({ type: code.format, message: last })
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
  function start() {
    if (present) return
    const own = (present = {})
    scan(own).catch(error => own === present && onError(error))
  }
  start()

  return {
    start,
    /** Not every camera has a light. */
    setTorch: on => void camera?.applyConstraints({ advanced: [{ torch: on } as object] }).catch(() => {}),
    stop() {
      present = undefined
      camera?.stop()
    },
  }
}

/** Reads the code in a picture; fails when there is none. */
export async function decodeImage(path: string): Promise<ScannedCode> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = path
  await picture.decode()
  const [code] = await (await loadDetector()).detect(picture)
  if (!code) throw new Error('no code in the picture')
  return { type: code.format, message: code.rawValue }
}
