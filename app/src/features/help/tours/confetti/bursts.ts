/** Pixels and radians; y grows downwards. */
export interface BurstOrigin {
  x: number
  y: number
  angle: number
  /** Half the width of the fan. */
  spread: number
  speed: number
  scale: number
  jitter: number
  gravityScale: number
  /**
   * Lifetime in steps of a 60th of a second, so 210 is about 3.5 seconds.
   */
  ttl: number
}

export interface Burst {
  /** When the burst begins, in milliseconds. */
  at: number
  origin: BurstOrigin
  count: number
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

export const between = (from: number, to: number): number => from + Math.random() * (to - from)

/** Two cannons fire from the lower corners, twice; then single pieces drift down. */
export function planConfettiBursts(width: number, height: number): Burst[] {
  const diagonal = Math.hypot(width, height)
  const speed = diagonal / 46
  // Follows the area within limits: 1280 by 800 gives about 1.14, so 30 pieces per cannon at first
  // and 25 drops; a phone of 390 by 844 gets the least, 0.55.
  const amount = clamp((width * height) / 900_000, 0.55, 1.35)
  const scale = clamp(diagonal / 1700, 0.85, 1.3)
  const cannon = (x: number, angle: number): BurstOrigin => ({
    x,
    y: 1.02 * height,
    angle,
    speed,
    scale,
    spread: 0.26,
    jitter: 8,
    gravityScale: 1,
    ttl: 210,
  })
  // Both stand just outside the screen. Since y grows downwards, negative angles point up: about
  // 56 degrees above the horizontal, each towards the middle.
  const cannons = [cannon(-0.04 * width, -Math.PI / 3.2), cannon(1.04 * width, -Math.PI + Math.PI / 3.2)]
  const drops = Math.round(22 * amount)
  // Not sorted by time, since the random shift of up to 90 ms can swap neighbouring drops; whoever
  // plays the list has to pick what is due by its time.
  return [
    ...cannons.map((origin) => ({ at: 0, origin, count: Math.round(26 * amount) })),
    ...cannons.map((origin) => ({
      at: 170,
      origin: { ...origin, spread: 0.4, speed: 0.82 * speed },
      count: Math.round(15 * amount),
    })),
    ...Array.from({ length: drops }, (_, index) => ({
      at: 260 + (index / drops) * 1300 + between(-90, 90),
      origin: {
        x: between(0.08 * width, 0.92 * width),
        y: -30,
        angle: Math.PI / 2,
        spread: 0.5,
        speed: between(1.5, 4),
        scale: 0.92 * scale,
        jitter: 4,
        gravityScale: 0.45,
        ttl: 320,
      },
      count: 1,
    })),
  ]
}
