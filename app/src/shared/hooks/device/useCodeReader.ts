import { type RefObject, useEffect, useEffectEvent, useState } from 'react'

interface Detector {
  detect: (source: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}
interface DetectorClass {
  new (options: { formats: string[] }): Detector
  getSupportedFormats: () => Promise<string[]>
}

/** What stands on labels of gear: QR codes, and the bar codes that houses and makers print. */
const wantedFormats = [
  'qr_code',
  'data_matrix',
  'code_128',
  'code_39',
  'code_93',
  'ean_13',
  'ean_8',
  'upc_a',
  'itf',
]

const detectorClass = () => (globalThis as { BarcodeDetector?: DetectorClass }).BarcodeDetector

export type ReaderState = 'starting' | 'reading' | 'unsupported' | 'refused'

const pause = 150
/** A code that stays in view counts once. */
const forgottenAfter = 1200

/** Reads QR and bar codes from the device's camera while the video is on the page. */
export function useCodeReader(
  video: RefObject<HTMLVideoElement | null>,
  onRead: (text: string) => void,
): ReaderState {
  const [state, setState] = useState<ReaderState>('starting')
  const handleRead = useEffectEvent(onRead)
  useEffect(() => {
    const Detector = detectorClass()
    if (!Detector || !navigator.mediaDevices) {
      setState('unsupported')
      return
    }
    let stream: MediaStream | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    let isGone = false
    const last = { text: '', time: 0 }
    const look = async (detector: Detector) => {
      // A frame that can't be read is followed by the next one.
      const codes = video.current?.readyState ? await detector.detect(video.current).catch(() => []) : []
      if (isGone) return
      const [code] = codes
      const now = performance.now()
      if (code) {
        const isNew = code.rawValue !== last.text || now - last.time > forgottenAfter
        Object.assign(last, { text: code.rawValue, time: now })
        if (isNew) handleRead(code.rawValue)
      }
      timer = setTimeout(() => void look(detector), pause)
    }
    const start = async () => {
      const supported = await Detector.getSupportedFormats()
      const formats = wantedFormats.filter((format) => supported.includes(format))
      if (isGone) return
      if (!formats.length) return setState('unsupported')
      stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
      if (isGone || !video.current) return stop()
      video.current.srcObject = stream
      await video.current.play()
      setState('reading')
      await look(new Detector({ formats }))
    }
    const stop = () => {
      for (const track of stream?.getTracks() ?? []) track.stop()
    }
    start().catch(() => {
      if (!isGone) setState('refused')
    })
    return () => {
      isGone = true
      clearTimeout(timer)
      stop()
    }
  }, [video])
  return state
}
