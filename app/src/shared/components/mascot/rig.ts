/*
 * Animates one mascot figure inside a host element. `go`, `seq`, `nudge` and `turn` compute no
 * frames: they record a transition, a one-shot motion or a nudge with its starting time and wake
 * the frame loop. `update` then derives the figure from these records for the time it is given,
 * draws it, and answers whether anything is still moving. A still rig is never woken by them;
 * `start` puts it into the new pose directly.
 */
import { acquireMascotDefs } from './defs'
import { createMascotDrawing, type MascotDrawing } from './drawing'
import { clamp01, easeInOutCubic } from './easing'
import { type Gazing, stop, wake } from './frames'
import { jump, MASCOT_LOOPS, MASCOT_SEQUENCES, type Motion } from './motions'
import { MASCOT_POSES, type MascotParameters } from './poses'

const sequenceTime = 3600
const jumpTime = 980
const turnTime = 460

interface OneShot {
  motion: Motion
  start: number
  duration: number
  /** The pose that the figure takes afterwards; without one it stays as it is. */
  next?: string
  onEnd?: () => void
}

interface Nudge {
  offsets: Partial<MascotParameters>
  start: number
  duration: number
}

export interface MascotRig extends Gazing {
  drawing: MascotDrawing
  /** Moves to a pose; names that no pose has are ignored. */
  go: (pose: string, duration?: number, options?: { facing?: number }) => void
  /** Plays a sequence once, and then calls `onEnd`. */
  seq: (name: string, onEnd?: () => void) => void
  /** Adds to the pose for a moment. */
  nudge: (offsets: Partial<MascotParameters>, duration?: number) => void
  turn: () => void
  destroy: () => void
}

type Host = HTMLElement & { __zorbit?: MascotRig }

/**
 * The fields that are blended and nudged come from the idle pose, so a parameter that is absent
 * there would not be animated.
 */
const names = Object.keys(MASCOT_POSES.get('idle')?.par ?? {}) as (keyof MascotParameters)[]
/**
 * The parameters are copied, so that nothing done to a figure can change the shared pose table.
 */
const poseOf = (name: string) => {
  const pose = MASCOT_POSES.get(name)
  return pose && { ...pose, par: { ...pose.par } }
}
const idle = () => poseOf('idle')?.par as MascotParameters

/** Moves the figure that it draws into `host`. A still one takes each pose at once. */
export function createMascotRig(
  host: Host,
  { label, isStill }: { label: string; isStill: boolean },
): MascotRig {
  const releaseDefs = acquireMascotDefs()
  const drawing = createMascotDrawing(host)
  drawing.root.setAttribute('aria-label', label)

  let current = idle()
  let transition = { from: current, to: current, start: 0, duration: 0 }
  let pose = 'idle'
  let loop: string | undefined
  let oneShot: OneShot | null = null
  let nudges: Nudge[] = []
  const eyes = { x: 0, y: 0 }
  let isGone = false

  const draw = (figure: MascotParameters) => drawing.draw(figure, eyes)
  // A move begins at the figure as it stands, so one that interrupts another goes on from there
  // without a leap.
  const start = (to: MascotParameters, duration: number) => {
    transition = { from: { ...current }, to, start: performance.now(), duration }
    if (!isStill) wake(rig)
    else if (!oneShot) {
      current = to
      draw(current)
    }
  }

  /** The eyes follow softly. Answers whether they have arrived. */
  const moveEyes = () => {
    // A mirrored figure needs its gaze mirrored too. Halfway through a turn `facing` can be 0, and
    // `|| 1` keeps the gaze from dropping to the middle then.
    const towards = { x: rig.gaze.x * Math.sign(current.facing || 1), y: rig.gaze.y }
    const dx = towards.x - eyes.x
    const dy = towards.y - eyes.y
    // Each frame covers a quarter of the way, so a gap of 8 becomes 6, then 4.5. That alone would
    // never quite arrive; below 0.05 the eyes take the exact place and the loop can rest.
    const isThere = Math.abs(dx) + Math.abs(dy) < 0.05
    eyes.x = isThere ? towards.x : eyes.x + dx * 0.25
    eyes.y = isThere ? towards.y : eyes.y + dy * 0.25
    return isThere
  }

  const endOneShot = ({ next, onEnd }: OneShot) => {
    // Cleared before anything else, because `rig.go` or `onEnd` may set a new one that must not be
    // wiped out.
    oneShot = null
    // Without a next pose both ends of the transition become the present figure, or it would fall
    // back to the pose beneath the motion.
    if (next) rig.go(next)
    else transition = { from: current, to: { ...current }, start: 0, duration: 0 }
    onEnd?.()
  }

  const rig: MascotRig = {
    drawing,
    gaze: { x: 0, y: 0 },

    update: (now) => {
      if (isGone) return false
      const { from, to, duration } = transition
      // A duration of 0 counts as finished, which also avoids dividing by zero.
      const progress = duration ? clamp01((now - transition.start) / duration) : 1
      const eased = easeInOutCubic(progress)
      const next = { ...to }
      if (progress < 1) {
        for (const name of names) next[name] = from[name] + (to[name] - from[name]) * eased
      }
      if (loop) MASCOT_LOOPS.get(loop)?.(now, next)
      const playing = oneShot
      const played = playing ? clamp01((now - playing.start) / playing.duration) : 1
      playing?.motion(played, now, next)
      // Kept before the nudges are added: they are only drawn, and never become the start of the
      // next move.
      current = next

      nudges = nudges.filter((nudge) => now < nudge.start + nudge.duration)
      const shown = { ...next }
      for (const { offsets, ...nudge } of nudges) {
        // Half a sine wave: nothing at the start, full strength midway, nothing at the end. A
        // `hop` of -12 is about -8.5 after a quarter of the time.
        const strength = Math.sin(Math.PI * clamp01((now - nudge.start) / nudge.duration))
        for (const name of names) shown[name] += (offsets[name] ?? 0) * strength
      }
      const isLooking = !moveEyes()
      draw(shown)
      if (playing && played === 1) endOneShot(playing)
      // Asked last: what has just ended may have begun something new.
      const isOnTheWay = now < transition.start + transition.duration
      return isOnTheWay || isLooking || Boolean(loop || oneShot || nudges.length)
    },

    go: (name, duration = 520, { facing } = {}) => {
      const next = poseOf(name)
      if (!next || isGone) return
      const towards = facing ?? next.par.facing
      if (pose === name && transition.to.facing === towards && !oneShot) return
      pose = name
      loop = isStill ? undefined : next.loop
      // Going to a pose breaks off a running motion, whose `onEnd` is then not called.
      oneShot =
        name === 'jump' ? { motion: jump, start: performance.now(), duration: jumpTime, next: 'idle' } : null
      start({ ...next.par, facing: towards }, isStill ? 0 : duration)
    },

    seq: (name, onEnd) => {
      const motion = MASCOT_SEQUENCES.get(name)
      if (!motion || isGone) return
      if (isStill) {
        rig.go('idle', 0)
        onEnd?.()
        return
      }
      pose = name
      loop = undefined
      oneShot = {
        motion,
        start: performance.now(),
        duration: sequenceTime,
        next: name === 'enter' ? 'idle' : undefined,
        onEnd,
      }
      // The motion works upon the idle figure, so the pose before it is left within a millisecond.
      start(idle(), 1)
    },

    nudge: (offsets, duration = 600) => {
      if (isStill || isGone) return
      nudges.push({ offsets, start: performance.now(), duration })
      wake(rig)
    },

    turn: () => {
      if (isStill || isGone) return
      // Starts from the target and not from the present figure, so a turn in the middle of a move
      // still completes that move.
      start({ ...transition.to, facing: transition.to.facing >= 0 ? -1 : 1 }, turnTime)
      rig.nudge({ hop: -12, lift: -3 }, turnTime)
    },

    destroy: () => {
      isGone = true
      stop(rig)
      releaseDefs()
      delete host.__zorbit
      host.replaceChildren()
    },
  }
  host.__zorbit = rig
  draw(current)
  return rig
}
