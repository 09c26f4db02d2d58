import { expect, type Page } from '@playwright/test'
import { address, type Figure, withBuiltApp } from './support/serve'
import { openSlowLine } from './support/slowLine'

/** Whoever is in a car near a town. */
const phone = { megabits: 10, roundTrip: 60 }

/** Settles once the worker has the whole application. */
const whenComplete = async () => {
  const { active } = await navigator.serviceWorker.ready
  const { port1, port2 } = new MessageChannel()
  await new Promise((resolve) => {
    port1.onmessage = resolve
    active?.postMessage({ loaded: [] }, [port2])
  })
}

async function makeProject(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'New Project' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill(name)
  await page.getByRole('button', { name: 'Create project' }).click()
  // The choices of cameras are open, and all else is hidden from screen readers.
  await expect(page.getByRole('heading', { level: 1, includeHidden: true })).toContainText(name)
}

/** How soon somebody who opens Kelvora for the first time, on a phone's line, can do without it. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const visit = async () => {
      const line = await openSlowLine(address, phone)
      const context = await browser.newContext({ locale: 'en-US' })
      const page = await context.newPage()
      const start = performance.now()
      await page.goto(line.address)
      return { line, context, page, seconds: () => (performance.now() - start) / 1000 }
    }

    const first = await visit()
    await first.page.evaluate(whenComplete)
    const complete = first.seconds()
    first.line.cut()
    await first.context.close()

    const second = await visit()
    await makeProject(second.page, 'First day')
    await second.page.waitForTimeout(10_000)
    second.line.cut()
    const lostAt = performance.now()
    await second.page.reload()
    await expect(second.page.getByRole('heading', { level: 1 })).toContainText('First day')
    const opened = performance.now() - lostAt
    await second.context.close()

    return [
      { name: 'first visit at 10 Mbit/s: all is on the device', value: complete, unit: 's', target: 15 },
      { name: 'a project that is 10 s old opens without a network', value: opened, unit: 'ms', target: 1000 },
    ]
  })
