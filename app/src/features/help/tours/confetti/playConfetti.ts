import { planConfettiBursts } from './bursts'
import {
  drawConfettiParticle,
  moveConfettiParticle,
  type Particle,
  readConfettiPalette,
  spawnConfettiParticle,
} from './particles'

const stepTime = 1000 / 60
/** The most steps that a frame makes up for: after a hidden page the pieces go on where they were. */
const mostSteps = 4

/** Over everything, without taking a press, and gone by itself. */
export function playConfetti(): void {
  if (window.matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  if (!context) return
  const { innerWidth: width, innerHeight: height } = window
  const density = Math.min(2, window.devicePixelRatio || 1)
  canvas.width = width * density
  canvas.height = height * density
  canvas.style.cssText =
    'position:fixed;inset:0;width:100%;height:100%;z-index:var(--v2-z-toast);pointer-events:none'
  canvas.setAttribute('aria-hidden', 'true')
  document.body.append(canvas)
  context.scale(density, density)

  const palette = readConfettiPalette()
  let waiting = planConfettiBursts(width, height)
  let particles: Particle[] = []
  let elapsed = 0
  let last = performance.now()
  const draw = (now: number) => {
    // Steps follow the clock: faster screens show more frames, not a faster celebration.
    const steps = Math.min(mostSteps, Math.floor((now - last) / stepTime))
    last = steps === mostSteps ? now : last + steps * stepTime
    for (let step = 0; step < steps; step++) {
      elapsed += stepTime
      const due = waiting.filter(({ at }) => at <= elapsed)
      waiting = waiting.filter(({ at }) => at > elapsed)
      for (const { origin, count } of due) {
        for (let piece = 0; piece < count; piece++) particles.push(spawnConfettiParticle(palette, origin))
      }
      particles = particles.filter((particle) => moveConfettiParticle(particle, width, height))
    }
    context.clearRect(0, 0, width, height)
    for (const particle of particles) drawConfettiParticle(context, particle)
    if (waiting.length || particles.length) requestAnimationFrame(draw)
    else canvas.remove()
  }
  requestAnimationFrame(draw)
}
