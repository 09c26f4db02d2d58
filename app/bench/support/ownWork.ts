import type { Page } from '@playwright/test'

/**
 * The work of the page's main thread while something happens, in milliseconds. What other programs take of the machine
 * doesn't count, nor does waiting.
 */
export async function ownWork(page: Page, act: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  const before = await workSoFar()
  await act()
  const work = (await workSoFar()) - before
  await session.detach()
  return work
}
