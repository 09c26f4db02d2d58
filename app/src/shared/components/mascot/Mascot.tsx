import { type CSSProperties, useEffect, useEffectEvent, useRef } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { MASCOT_CROPS, type MascotCrop } from './poses'
import { useMascotRig } from './useMascotRig'
import './Mascot.css'

interface MascotProps {
  pose?: string
  /** 1, or -1 for the mirror image. */
  facing?: number
  /** A sequence that the figure plays before it takes its first pose. */
  entrance?: string
  transitionMs?: number
  label?: string
  crop?: MascotCrop
  trackPointer?: boolean
  interactive?: boolean
  onPoke?: () => void
  className?: string
  style?: CSSProperties
}

/** The camera with a face that helps where somebody is new or lost. */
export function Mascot({
  pose = 'idle',
  facing = 1,
  entrance,
  transitionMs = 520,
  label = 'Mr Zorbit',
  crop = 'tight',
  trackPointer = true,
  interactive = false,
  onPoke,
  className,
  style,
}: MascotProps) {
  const viewBox = MASCOT_CROPS[crop] ?? MASCOT_CROPS.tight
  const { hostRef, rigRef, ready } = useMascotRig({ label, viewBox, trackPointer })
  const hasEntered = useRef(false)
  const isEntering = useRef(false)

  const takePose = useEffectEvent((duration: number) => rigRef.current?.go(pose, duration, { facing }))
  useEffect(() => {
    if (!ready || !entrance || hasEntered.current) return
    hasEntered.current = true
    isEntering.current = true
    rigRef.current?.seq(entrance, () => {
      isEntering.current = false
      takePose(420)
    })
  }, [ready, entrance, rigRef])
  useEffect(() => {
    if (ready && !isEntering.current) rigRef.current?.go(pose, transitionMs, { facing })
  }, [ready, pose, facing, transitionMs, rigRef])

  const poke = () => {
    rigRef.current?.nudge({ hop: -13, lidR: 1, mCurve: 9, mThick: 10, armR: -22 }, 620)
    onPoke?.()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a game without a purpose, so no stop for the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <div
      ref={hostRef}
      className={classNames('zorbit', interactive && 'zorbit--interactive', className)}
      style={style}
      onPointerEnter={
        interactive
          ? () => rigRef.current?.nudge({ lift: -3, tilt: -1.6, mw: 1.5, mCurve: 4 }, 520)
          : undefined
      }
      onClick={interactive ? poke : undefined}
    />
  )
}
