import type { WalkthroughStep } from './walkthrough'

export interface Box {
  left: number
  top: number
  width: number
  height: number
}
type Size = Pick<Box, 'width' | 'height'>

export interface MascotChoice {
  pose: string
  /** The corner of the card on which it stands. */
  anchor: 'left' | 'right'
  facing: 1 | -1
  clickable: boolean
}

export const MASCOT_DEFAULT_SIZE: Size = { width: 99, height: 92 }
/** How far right of the card's middle a target may lie before the figure changes its corner. */
export const ANCHOR_DEAD_ZONE = 24
export const TARGET_CLEARANCE = 8
/** Where the figure's shoulder is, as a part of its box: from there it points. */
export const POINT_ORIGIN_FX = 0.5
export const POINT_ORIGIN_FY = 0.45
/** Between the card's edge and the figure; `TourMascot.css` has the same. */
const cornerInset = 12

const poses: readonly [pose: string, dx: number, dy: number][] = [
  ['point', 0.88, 0.47],
  ['point-down', 0.31, 0.95],
  ['point-up', 0.98, -0.17],
]

/** Each pointing pose and its mirror image, with the direction in which the finger points. */
export const MASCOT_POINTING_DIRECTIONS: readonly { pose: string; dx: number; dy: number; facing: 1 | -1 }[] =
  poses.flatMap(([pose, dx, dy]) => [
    { pose, dx, dy, facing: 1 as const },
    { pose, dx: -dx, dy, facing: -1 as const },
  ])

/** The box of the figure, which stands on the card's upper edge. */
export const mascotBoxFor = (card: Box, anchor: MascotChoice['anchor'], size: Size): Box => ({
  ...size,
  left: anchor === 'left' ? card.left + cornerInset : card.left + card.width - cornerInset - size.width,
  top: card.top - size.height,
})

export const boxesOverlap = (a: Box, b: Box, margin: number): boolean =>
  a.left < b.left + b.width + margin &&
  b.left < a.left + a.width + margin &&
  a.top < b.top + b.height + margin &&
  b.top < a.top + a.height + margin

/** What is out of sight, or fills the screen, has no direction. */
export const isTargetUnpointable = ({ left, top, width, height }: Box, viewport: Size): boolean =>
  left + width <= 0 ||
  top + height <= 0 ||
  left >= viewport.width ||
  top >= viewport.height ||
  width * height > (viewport.width * viewport.height) / 2

interface MascotInput {
  step: Pick<WalkthroughStep, 'mascot'>
  targetRect?: Box | null
  cardBox?: Box | null
  mascotSize?: Size
  viewport?: Size
  isLastStep?: boolean
  isWaitingForAction?: boolean
}

const windowSize = (): Size =>
  typeof window === 'undefined'
    ? { width: 1280, height: 800 }
    : { width: window.innerWidth, height: window.innerHeight }

/** The figure points at what the step is about, and never covers it. */
export function chooseTourMascotPose({
  step,
  targetRect,
  cardBox,
  mascotSize = MASCOT_DEFAULT_SIZE,
  viewport = windowSize(),
  isLastStep = false,
  isWaitingForAction = false,
}: MascotInput): MascotChoice {
  const middleOf = (box: Box) => box.left + box.width / 2
  const isRight = targetRect && cardBox && middleOf(targetRect) - middleOf(cardBox) > ANCHOR_DEAD_ZONE
  const anchor = isRight ? 'left' : 'right'
  const box = cardBox && mascotBoxFor(cardBox, anchor, mascotSize)
  const isInTheWay = Boolean(box && targetRect && boxesOverlap(box, targetRect, TARGET_CLEARANCE))
  const standing = { anchor, facing: 1, clickable: !isWaitingForAction && !isInTheWay } as const

  const wanted = step.mascot || (isLastStep ? 'cheer' : undefined)
  if (wanted) return { ...standing, pose: wanted }
  if (!targetRect || !box || isTargetUnpointable(targetRect, viewport))
    return { ...standing, pose: 'present' }
  const x = middleOf(targetRect) - (box.left + box.width * POINT_ORIGIN_FX)
  const y = targetRect.top + targetRect.height / 2 - (box.top + box.height * POINT_ORIGIN_FY)
  const length = Math.hypot(x, y)
  if (length < 1) return { ...standing, pose: 'present' }
  const scoreOf = ({ dx, dy }: { dx: number; dy: number }) => (dx * x + dy * y) / length
  const best = MASCOT_POINTING_DIRECTIONS.reduce((kept, row) => (scoreOf(row) > scoreOf(kept) ? row : kept))
  return { ...standing, pose: best.pose, facing: best.facing }
}
