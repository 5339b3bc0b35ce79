import type { BarcodeDetector, BarcodeFormat, DetectedBarcode } from 'barcode-detector/ponyfill'
import readerUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { host } from './bridge'

export interface ScannedCode {
  /** The format of the code, such as "qr_code". */
  type: string
  message: string
}

export interface Scanner {
  setTorch(isOn: boolean): void
  /** Stops scanning and releases the camera. */
  stop(): void
  /** Resumes scanning after `stop`. */
  start(): void
}

const scanIntervalMs = 150
const wasmOverrides = { locateFile: () => readerUrl }

/** Loads the library that reads codes. It is large, so it isn't loaded before a code is scanned. */
async function loadDetector(formats: BarcodeFormat[] = ['qr_code']): Promise<BarcodeDetector> {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  prepareZXingModule({ overrides: wasmOverrides })
  return new BarcodeDetector({ formats })
}

/** Beeps when a code has been read, so that the user needn't look at the screen. */
function beep(): void {
  const audioContext = new AudioContext()
  const tone = new OscillatorNode(audioContext, { frequency: 2000 })
  tone.connect(audioContext.destination)
  tone.start()
  tone.stop(audioContext.currentTime + 0.1)
  setTimeout(() => void audioContext.close(), 500)
}

/**
 * Shows the camera in `video` and calls `onFound` for each code that it sees. A code that stays in view is reported
 * once. Scans QR codes unless `formats` is set. `onError` is called when there is no camera or the app may not use it.
 */
export function openScanner(
  video: HTMLVideoElement,
  onFound: (code: ScannedCode) => void,
  onError: (error: unknown) => void,
  formats?: BarcodeFormat[],
): Scanner {
  let camera: MediaStreamTrack | undefined
  let lastMessage = ''
  /** Identifies the scan that is running. Undefined while the scanner is stopped. */
  let currentScan: object | undefined

  /** Reports a code to the caller and the user, unless it is the same as the last one. */
  function reportNewCode({ format, rawValue }: DetectedBarcode) {
    if (rawValue === lastMessage) return
    lastMessage = rawValue
    void host.vibrate()
    beep()
    onFound({ type: format, message: rawValue })
  }

  /** Opens the camera and looks for codes until the scanner is stopped. `thisScan` must be the current scan. */
  async function scan(thisScan: object) {
    const stream = await navigator.mediaDevices.getUserMedia({
      // The default resolution of the camera is too low for the thin bars of a long code.
      video: { facingMode: 'environment', width: { ideal: 1280 } },
    })
    const [track] = stream.getVideoTracks()
    if (thisScan !== currentScan) return track?.stop()
    camera = track
    video.srcObject = stream
    await video.play()
    const detector = await loadDetector(formats)
    while (thisScan === currentScan) {
      const [code] = await detector.detect(video)
      if (thisScan === currentScan && code) reportNewCode(code)
      await new Promise(resolve => setTimeout(resolve, scanIntervalMs))
    }
  }
  /** Starts a new scan, unless one is running. */
  function start() {
    if (currentScan) return
    const newScan = {}
    currentScan = newScan
    scan(newScan).catch(error => newScan === currentScan && onError(error))
  }
  start()

  return {
    start,
    /** Switches the light of the camera on or off. Ignores errors because some cameras have no light. */
    setTorch: isOn =>
      void camera?.applyConstraints({ advanced: [{ torch: isOn } as object] }).catch(() => {}),
    stop() {
      currentScan = undefined
      camera?.stop()
    },
  }
}

/** Reads the QR code in an image file. Throws an error if the image contains none. */
export async function readCodeInImage(path: string): Promise<ScannedCode> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = path
  await image.decode()
  const detector = await loadDetector()
  const [code] = await detector.detect(image)
  if (!code) throw new Error('no code in the picture')
  return { type: code.format, message: code.rawValue }
}
