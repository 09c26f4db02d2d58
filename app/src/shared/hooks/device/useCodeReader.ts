import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { type CodeDetector, openCodeDetector } from '@/shared/services/codeDetector'

/** "missing": what reads codes is not on this device yet, and there is no network to fetch it. */
export type ReaderState = 'starting' | 'reading' | 'missing' | 'refused'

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
    let stream: MediaStream | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    let isGone = false
    const last = { text: '', time: 0 }
    const look = async (detector: CodeDetector) => {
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
      const opening = openCodeDetector().catch(() => null)
      stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
      if (isGone || !video.current) return stop()
      video.current.srcObject = stream
      await video.current.play()
      const detector = await opening
      if (isGone) return
      if (!detector) {
        stop()
        return setState('missing')
      }
      setState('reading')
      await look(detector)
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
