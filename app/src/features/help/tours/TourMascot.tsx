/*
 * Places the mascot by the tour card and picks its pose for the current step. The figure's
 * measured size goes into that choice, and the resulting anchor tells whether it would cover the
 * target. Pokes are counted here, and now and then one makes it jump.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Mascot } from '@/shared/components/mascot'
import {
  type Box,
  boxesOverlap,
  chooseTourMascotPose,
  MASCOT_DEFAULT_SIZE,
  mascotBoxFor,
} from './chooseTourMascotPose'
import type { WalkthroughStep } from './walkthrough'
import './TourMascot.css'

/** How long the burst lasts, in milliseconds: somewhat longer than the jump itself. */
const burstTime = 1040
const pokesForJump = 5

interface TourMascotProps {
  step: WalkthroughStep
  targetRect: Box | null
  cardBox: Box | null
  isLastStep: boolean
  isWaitingForAction: boolean
  name: string
  onPoke?: (count: number) => void
}

/** Stands on the card and points at what the step is about. */
export function TourMascot({ name, onPoke, ...choice }: TourMascotProps) {
  const host = useRef<HTMLDivElement>(null)
  // A default until the first measurement, so that a pose can be chosen in the very first render.
  const [mascotSize, setSize] = useState(MASCOT_DEFAULT_SIZE)
  const pokes = useRef(0)
  const burst = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [isJumping, setIsJumping] = useState(false)

  // A layout effect measures before the browser paints, so the default size isn't seen first. A
  // size of zero is ignored, and an unchanged one returns the same object, which spares a render.
  useLayoutEffect(() => {
    const measure = () => {
      const { width = 0, height = 0 } = host.current?.getBoundingClientRect() ?? {}
      if (width && height)
        setSize((size) => (size.width === width && size.height === height ? size : { width, height }))
    }
    measure()
    window.addEventListener('resize', measure)
    return () => window.removeEventListener('resize', measure)
  }, [])
  // Stops the timer of a running jump when the mascot goes away.
  useEffect(() => () => clearTimeout(burst.current), [])

  const { pose, anchor, facing, clickable } = chooseTourMascotPose({ ...choice, mascotSize })
  const { cardBox, targetRect } = choice
  // Hidden by visibility and not removed, so the element keeps its box and can still be measured
  // on a resize.
  const isInTheWay =
    cardBox && targetRect && boxesOverlap(mascotBoxFor(cardBox, anchor, mascotSize), targetRect, 0)
  const poke = () => {
    pokes.current += 1
    // True at the 5th, 10th, 15th poke. Clearing the old timer first lets a new jump last its full
    // time, instead of being cut short by the end of the one before.
    if (pokes.current % pokesForJump === 0) {
      setIsJumping(true)
      clearTimeout(burst.current)
      burst.current = setTimeout(() => setIsJumping(false), burstTime)
    }
    onPoke?.(pokes.current)
  }
  return (
    <div
      ref={host}
      className="tour-mascot"
      data-anchor={anchor}
      data-clickable={clickable}
      data-testid="tour-mascot"
      style={isInTheWay ? { visibility: 'hidden' } : undefined}
    >
      <Mascot
        pose={isJumping ? 'jump' : pose}
        facing={facing}
        label={name}
        crop="perch"
        interactive={clickable}
        onPoke={poke}
        className="tour-mascot-figure"
      />
    </div>
  )
}
