/*
 * Makes, moves and draws single pieces of confetti, whose whole state is one mutable object.
 * Spawning rolls shape, speed and spin from a burst's origin and takes a colour from the palette.
 * Moving then changes the piece in place and says whether to keep it, while drawing only reads it.
 * Ages count steps, not milliseconds, so the caller has to move each piece 60 times per second of
 * animation.
 */
import { type BurstOrigin, between } from './bursts'

/** Red, green and blue from 0 to 255, as in CSS. */
export type Color = readonly [r: number, g: number, b: number]

/** Lengths in pixels, rates and ages in steps of a 60th of a second. */
export interface Particle {
  x: number
  y: number
  vx: number
  vy: number
  r: number
  g: number
  b: number
  w: number
  h: number
  round: boolean
  /** The angle about the piece's long axis. */
  tilt: number
  tiltSpeed: number
  /** The angle in the plane of the screen. */
  spin: number
  spinSpeed: number
  wobble: number
  wobbleSpeed: number
  sway: number
  drag: number
  gravity: number
  life: number
  ttl: number
}

export const CONFETTI_FADE_WINDOW = 40
export const CONFETTI_PALETTE_VARS = [
  '--v2-brand-primary',
  '--v2-now',
  '--v2-camera-b',
  '--v2-camera-c',
  '--v2-camera-e',
]
export const CONFETTI_DEFAULT_PALETTE: readonly Color[] = [
  [0, 21, 137],
  [225, 0, 120],
  [4, 117, 193],
  [0, 131, 50],
]

export function readConfettiPalette(): readonly Color[] {
  if (typeof window === 'undefined' || !document.documentElement) return CONFETTI_DEFAULT_PALETTE
  const style = getComputedStyle(document.documentElement)
  const colors = CONFETTI_PALETTE_VARS.flatMap((name) => {
    const value = style.getPropertyValue(name).trim()
    const parts = value ? value.split(/[\s,]+/).map(Number) : []
    // Takes "0 21 137" or "0, 21, 137"; a value such as "#001589" doesn't split into three finite
    // numbers and is dropped, as is an unset variable.
    return parts.length === 3 && parts.every(Number.isFinite) ? [parts as unknown as Color] : []
  })
  // With fewer than three readable colours the whole default set is used, not a mix.
  return colors.length >= 3 ? colors : CONFETTI_DEFAULT_PALETTE
}

const turn = 2 * Math.PI

/** A disc, a ribbon or, mostly, a chip. */
function sizeOf(scale: number): Pick<Particle, 'w' | 'h' | 'round'> {
  // One roll decides: 14% discs, 20% ribbons, 66% chips.
  const kind = Math.random()
  if (kind > 0.86) {
    const size = between(4, 7) * scale
    return { w: size, h: size, round: true }
  }
  const isRibbon = kind > 0.66
  const w = (isRibbon ? between(3, 5.5) : between(8, 14)) * scale
  return { w, h: w * (isRibbon ? between(3.2, 4.6) : between(0.5, 0.75)), round: false }
}

export function spawnConfettiParticle(palette: readonly Color[], origin: BurstOrigin): Particle {
  // An empty palette yields black.
  const [r, g, b] = palette[Math.floor(Math.random() * palette.length)] ?? [0, 0, 0]
  const direction = origin.angle + between(-origin.spread, origin.spread)
  const speed = origin.speed * between(0.6, 1.15)
  return {
    r,
    g,
    b,
    ...sizeOf(origin.scale),
    vx: Math.cos(direction) * speed,
    vy: Math.sin(direction) * speed,
    x: origin.x + between(-origin.jitter, origin.jitter),
    y: origin.y + between(-origin.jitter, origin.jitter),
    tilt: between(0, turn),
    tiltSpeed: between(0.09, 0.26) * (Math.random() < 0.5 ? -1 : 1),
    spin: between(0, turn),
    spinSpeed: between(-0.13, 0.13),
    wobble: between(0, turn),
    wobbleSpeed: between(0.03, 0.07),
    sway: between(0.14, 0.5),
    drag: between(0.982, 0.992),
    gravity: between(0.34, 0.52) * origin.gravityScale,
    life: 0,
    ttl: origin.ttl * between(0.8, 1.2),
  }
}

/** One step further; false once it is over, or out of sight for good. */
export function moveConfettiParticle(p: Particle, width: number, height: number): boolean {
  // Drag and gravity settle at a steady fall of gravity / (1 - drag): 0.4 and 0.99 level off at 40
  // pixels a step.
  p.vx *= p.drag
  p.vy = p.vy * p.drag + p.gravity
  p.wobble += p.wobbleSpeed
  // The sway shifts the place and not the speed, so it doesn't build up from step to step.
  p.x += p.vx + Math.sin(p.wobble) * p.sway
  p.y += p.vy
  p.tilt += p.tiltSpeed
  p.spin += p.spinSpeed
  p.life += 1
  // A piece below the lower edge stays while it rises, because the cannons fire from under the
  // screen. The top isn't tested, as gravity brings pieces back.
  return p.life < p.ttl && (p.y < height + 40 || p.vy < 0) && p.x > -width / 4 && p.x < width * 1.25
}

export function drawConfettiParticle(context: CanvasRenderingContext2D, p: Particle): void {
  // Full until the last 40 steps; with 20 left it is 0.5.
  const opacity = Math.min(1, Math.max(0, (p.ttl - p.life) / CONFETTI_FADE_WINDOW))
  if (opacity <= 0) return
  const flip = Math.cos(p.tilt)
  // The back is darker than the front, and both darken towards edge-on: from 1 to 0.72 in front,
  // from 0.72 to about 0.52 behind.
  const shade = (flip >= 0 ? 1 : 0.72) * (0.72 + 0.28 * Math.abs(flip))
  // Restoring at the end brings back the caller's transform, with its scale for dense screens, for
  // the next piece.
  context.save()
  context.translate(p.x, p.y)
  context.rotate(p.spin)
  context.globalAlpha = opacity
  context.fillStyle = `rgb(${[p.r, p.g, p.b].map((channel) => Math.trunc(channel * shade)).join(' ')})`
  if (p.round) {
    context.beginPath()
    context.arc(0, 0, p.w / 2, 0, turn)
    context.fill()
  } else {
    // Seen edge-on, a piece is a line.
    const width = p.w * Math.abs(flip)
    context.fillRect(-width / 2, -p.h / 2, width, p.h)
  }
  context.restore()
}
