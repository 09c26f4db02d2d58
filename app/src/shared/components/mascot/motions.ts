import { clamp01, easeInOutCubic, easeOutBack } from './easing'
import type { MascotParameters } from './poses'

/** Writes the figure at a progress from 0 to 1; `now` is in milliseconds. What it leaves alone keeps its value. */
export type Motion = (progress: number, now: number, figure: MascotParameters) => void

/** Where the door stands, and how small the figure is once it has walked there. */
export const door = { x: 58, scale: 0.52 }

const stepTime = 620

const walk = (now: number, figure: MascotParameters) => {
  const swing = Math.sin((now / stepTime) * 2 * Math.PI)
  Object.assign(figure, {
    legL: 20 * swing,
    legR: -20 * swing,
    armL: 8 - 20 * swing,
    armR: -8 + 20 * swing,
    lift: -2 * Math.abs(swing),
  })
}

/** Repeated as long as a pose is held. */
export const MASCOT_LOOPS: ReadonlyMap<string, typeof walk> = new Map([['walk', walk]])

export const jump: Motion = (p, _now, figure) => {
  if (p < 0.16) {
    const n = p / 0.16
    Object.assign(figure, {
      lift: 9 * n,
      legL: -7 * n,
      legR: 6 * n,
      armL: 8 - 32 * n,
      armR: -8 + 32 * n,
      shsc: 1 + 0.07 * n,
    })
  } else if (p < 0.3) {
    const n = (p - 0.16) / 0.14
    Object.assign(figure, {
      lift: 9 - 15 * n,
      hop: -30 * n,
      armL: -24 + 152 * n,
      armR: 24 - 144 * n,
      legL: -7 + n,
      legR: 6,
      shsc: 1.07 - 0.31 * n,
      shop: 1 - 0.35 * n,
    })
  } else if (p < 0.62) {
    const s = Math.sin((Math.PI * (p - 0.3)) / 0.32)
    Object.assign(figure, {
      hop: -30 - 36 * s,
      lift: -6,
      armL: 128,
      armR: -120,
      legL: -26,
      legR: 21,
      shsc: 0.76 - 0.16 * s,
      shop: 0.65 - 0.28 * s,
    })
  } else if (p < 0.8) {
    const n = (p - 0.62) / 0.18
    Object.assign(figure, {
      hop: -30 * (1 - n),
      lift: -6 + 6 * n,
      armL: 128 - 120 * n,
      armR: -120 + 112 * n,
      legL: -26 + 20 * n,
      legR: 21 - 16 * n,
      shsc: 0.76 + 0.3 * n,
      shop: 0.65 + 0.35 * n,
    })
  } else {
    const s = Math.sin((Math.PI * (p - 0.8)) / 0.2)
    Object.assign(figure, {
      hop: 5 * s,
      lift: 5 * s,
      armL: 8 + 15 * s,
      armR: -8 - 15 * s,
      legL: -6 * s,
      legR: 5 * s,
      shsc: 1 + 0.07 * s,
    })
  }
}

/** Rolls in on a dolly, says hello and lets it go. */
const enter: Motion = (p, _now, figure) => {
  const arrived = easeOutBack(clamp01(p / 0.5), 0.4)
  const hello = clamp01((p - 0.5) / 0.12) * clamp01((0.94 - p) / 0.12)
  Object.assign(figure, {
    tx: -190 * (1 - arrived),
    alpha: clamp01(p / 0.08),
    tilt: -5 * (1 - clamp01(p / 0.5)),
    dolly: clamp01((0.72 - p) / 0.1),
    armR: -8 - (105 + 9 * Math.sin(p * 40)) * easeInOutCubic(hello),
  })
}

/** Turns, walks through a door in the distance and closes it. */
export const exit: Motion = (p, now, figure) => {
  const opening = easeInOutCubic(clamp01((p - 0.1) / 0.16))
  figure.doorFade = p > 0.9 ? 1 - clamp01((p - 0.9) / 0.1) : clamp01(p / 0.1)
  figure.doorOpen = p > 0.8 ? 1 - easeInOutCubic(clamp01((p - 0.8) / 0.12)) : opening
  figure.alpha = p > 0.84 ? 0 : 1
  figure.facing = p < 0.26 ? 1 - 2 * easeInOutCubic(clamp01((p - 0.06) / 0.2)) : -1
  const way = p < 0.26 ? 0 : p < 0.78 ? easeInOutCubic((p - 0.26) / 0.52) : 1
  figure.tx = door.x * way
  figure.scale = 1 - (1 - door.scale) * way
  if (p >= 0.26 && p < 0.78) walk(now, figure)
}

export const MASCOT_SEQUENCES: ReadonlyMap<string, Motion> = new Map([
  ['enter', enter],
  ['jump', jump],
  ['exit', exit],
])
