import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { accept, arrive, invite } from '../e2e/support/people'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const edits = 50
const idleMs = 60_000
/** Each run has its own: a shared project belongs to whoever shared it first. */
const projectId = randomUUID()
const gearList = `/project/${projectId}?tab=gear-list`

const row = (page: Page) => page.getByRole('row').filter({ hasText: 'Item 1.1' }).first()

/** Two people on one project with 300 rows. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const { page: mira } = await arrive(browser, address)
    const { page: ivo, email } = await arrive(browser, address)
    const projects = largeState(1).projects?.map((project) => ({ ...project, id: projectId }))
    await seedState(mira, { projects })
    await mira.goto(gearList)
    await invite(mira, email)
    await accept(ivo, gearList)
    await row(ivo).waitFor()

    let bytes = 0
    let writes = 0
    mira.on('request', (request) => {
      if (!request.url().includes('update_project_snapshot')) return
      bytes += request.postDataBuffer()?.length ?? 0
      writes += 1
    })
    const times: number[] = []
    for (let edit = 0; edit < edits; edit++) {
      const quantity = (edit % 8) + 2
      await row(mira).focus()
      await mira.keyboard.press(String(quantity))
      const start = performance.now()
      await mira.keyboard.press('Enter')
      await row(ivo).getByText(`${quantity}×`).waitFor()
      times.push(performance.now() - start)
    }
    const kilobytes = bytes / edits / 1000
    await mira.waitForTimeout(5000)
    writes = 0
    await mira.waitForTimeout(idleMs)
    return [
      { name: 'a quantity shows on the other side', value: median(times), unit: 'ms', target: 1000 },
      { name: 'the slowest of 50', value: Math.max(...times), unit: 'ms', target: 2000 },
      { name: 'what it uploads', value: kilobytes, unit: 'kB', target: 200 },
      { name: 'writes of a page in a quiet minute', value: writes, unit: '', target: 0 },
    ]
  })
