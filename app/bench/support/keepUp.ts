import type { Locator } from '@playwright/test'

const seconds = 3

/**
 * Changes a value with each frame, by ↑ and ↓ or by dragging to and fro from a point, on a phone four times slower than
 * this machine. Answers the time that 95 of 100 frames stay below, and the page's own work for one. Both say
 * little while other programs keep this machine busy.
 */
export async function keepUp(control: Locator, dragFrom?: { x: number; y: number }) {
  const session = await control.page().context().newCDPSession(control.page())
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const before = await workSoFar()
  const frames = await control.evaluate(
    (element, { dragFrom, duration }) =>
      new Promise<number[]>((resolve) => {
        const change = (elapsed: number) => {
          if (!dragFrom) {
            const key = Math.floor(elapsed / 500) % 2 ? 'ArrowDown' : 'ArrowUp'
            return new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
          }
          const clientX = dragFrom.x + Math.sin(elapsed / 250) * 100
          return new PointerEvent('pointermove', {
            clientX,
            clientY: dragFrom.y,
            pointerId: 1,
            bubbles: true,
          })
        }
        const times: number[] = []
        const start = performance.now()
        let last = 0
        const step = (now: number) => {
          if (last) times.push(now - last)
          last = now
          element.dispatchEvent(change(now - start))
          if (now - start < duration) requestAnimationFrame(step)
          else resolve(times)
        }
        requestAnimationFrame(step)
      }),
    { dragFrom, duration: seconds * 1000 },
  )
  const work = ((await workSoFar()) - before) / frames.length
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { work, slow: frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0 }
}
