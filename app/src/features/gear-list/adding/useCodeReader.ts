/*
 * Asks for a camera that faces away from the user, plays its stream in the given video element and
 * looks for a QR code in it again and again. The effect runs start, which ends in look; look sets
 * its own timer after a detection has finished, so two detections never overlap. Cleanup stops the
 * loop and the camera.
 */
import { type RefObject, useEffect, useEffectEvent, useState } from 'react'

interface Detector {
  detect: (source: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}
type DetectorClass = new (options: { formats: string[] }) => Detector

const detectorClass = () => (globalThis as { BarcodeDetector?: DetectorClass }).BarcodeDetector

export type ReaderState = 'starting' | 'reading' | 'unsupported' | 'refused'

const pause = 150

/** Reads QR codes from the device's camera while the video is on the page. */
export function useCodeReader(
  video: RefObject<HTMLVideoElement | null>,
  onRead: (text: string) => void,
): ReaderState {
  const [state, setState] = useState<ReaderState>('starting')
  // Lets the loop call the latest onRead without starting the camera anew when the caller passes
  // another function.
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
    const detector = new Detector({ formats: ['qr_code'] })
    const look = async () => {
      // A frame that can't be read is followed by the next one.
      const codes = video.current?.readyState ? await detector.detect(video.current).catch(() => []) : []
      if (isGone) return
      const [code] = codes
      // A code that stays in view is reported on each look, so onRead must bear repeats.
      if (code) handleRead(code.rawValue)
      timer = setTimeout(() => void look(), pause)
    }
    const start = async () => {
      stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
      // Permission may come after the cleanup, which had no stream to stop yet; without this the
      // camera would stay on.
      if (isGone || !video.current) return stop()
      video.current.srcObject = stream
      await video.current.play()
      setState('reading')
      await look()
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
