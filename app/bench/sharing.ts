import { randomUUID } from 'node:crypto'
import type { Browser, Page } from '@playwright/test'
import { createAccount } from '../e2e/support/account'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const edits = 50
const idleMs = 60_000
/** Each run has its own: a shared project belongs to whoever shared it first. */
const projectId = randomUUID()
const gearList = `/project/${projectId}?tab=gear-list`

async function arrive(browser: Browser): Promise<{ page: Page; email: string }> {
  const { email, signIn } = await createAccount(address)
  const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
  await signIn(context)
  return { page: await context.newPage(), email }
}

const row = (page: Page) => page.getByRole('row').filter({ hasText: 'Item 1.1' }).first()

/** Two people on one project with 300 rows. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const { page: mira } = await arrive(browser)
    const { page: ivo, email } = await arrive(browser)
    const projects = largeState(1).projects?.map((project) => ({ ...project, id: projectId }))
    await seedState(mira, { projects })
    await mira.goto(gearList)
    await mira.getByRole('button', { name: 'Share', exact: true }).click()
    await mira.getByRole('textbox', { name: 'E-mail address' }).fill(email)
    await mira.getByRole('button', { name: 'Invite' }).click()
    await mira.locator('.share-people').getByText(email).waitFor()
    await mira.getByRole('button', { name: 'Done' }).click()
    await ivo.goto('/')
    await ivo.getByRole('button', { name: 'Accept' }).click()
    await ivo.waitForURL(/\/project\//)
    await ivo.goto(gearList)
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
