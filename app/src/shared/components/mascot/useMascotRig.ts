/*
 * Ties the life of a mascot rig to a React component: it is built in the host element after
 * mounting and destroyed on unmounting. `ready` tells callers when `rigRef` is filled, since a ref
 * alone causes no render.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { trackGaze } from './frames'
import { createMascotRig, type MascotRig } from './rig'

interface MascotRigOptions {
  label: string
  viewBox?: string
  trackPointer?: boolean
}

/** Draws a figure into the element of `hostRef`, once it is there. */
export function useMascotRig({ label, viewBox, trackPointer = true }: MascotRigOptions): {
  hostRef: RefObject<HTMLDivElement | null>
  rigRef: RefObject<MascotRig | null>
  ready: boolean
} {
  const hostRef = useRef<HTMLDivElement>(null)
  const rigRef = useRef<MascotRig>(null)
  const [ready, setReady] = useState(false)

  // An effect event reads the latest options without being a dependency, so a new label does not
  // rebuild the rig.
  const mount = useEffectEvent((host: HTMLElement) => {
    const isStill = window.matchMedia('(prefers-reduced-motion: reduce)').matches
    const rig = createMascotRig(host, { label, isStill })
    if (viewBox) rig.drawing.root.setAttribute('viewBox', viewBox)
    return { rig, stopGaze: !isStill && trackPointer ? trackGaze(rig) : undefined }
  })
  useEffect(() => {
    if (!hostRef.current) return
    const { rig, stopGaze } = mount(hostRef.current)
    rigRef.current = rig
    setReady(true)
    return () => {
      // The gaze is stopped first, while the rig that it feeds still exists.
      stopGaze?.()
      setReady(false)
      rigRef.current = null
      rig.destroy()
    }
  }, [])
  useEffect(() => {
    if (ready && label) rigRef.current?.drawing.root.setAttribute('aria-label', label)
  }, [ready, label])
  return { hostRef, rigRef, ready }
}
