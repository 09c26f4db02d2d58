/*
 * Checks that edits shown as saved survive when the browser is killed. Each round edits the name
 * of a project with rising numbers until a timer ends the browser, then starts another on the same
 * profile and reads which number is left. That number is where the next round begins, so the
 * profile must last through all rounds and is removed only at the end.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium, type Page } from '@playwright/test'
import { findBrowser } from '../../tools/setup.mjs'
import { seedState } from '../e2e/support/seed'
import { sampleState } from '../test/sampleState'
import { address, type Figure, withBuiltApp } from './support/serve'

const rounds = 200
const longestRoundMs = 1500

/** A browser as a person has it, with a profile that outlives it. */
async function openBrowser(profile: string) {
  const flags = ['--headless=new', '--no-sandbox', '--no-first-run', '--window-size=1440,900']
  const options = [
    `--user-data-dir=${profile}`,
    '--remote-debugging-port=0',
    '--disable-background-networking',
  ]
  const child = spawn(findBrowser() ?? '', [...flags, ...options, 'about:blank'], {
    detached: true, // A group of its own, which can be ended as a whole.
    stdio: ['ignore', 'ignore', 'pipe'],
  })
  let endpoint: string | undefined
  // With port 0 the browser picks a free port and tells its address on stderr, so the lines are
  // read until it appears.
  for await (const line of createInterface({ input: child.stderr })) {
    endpoint = /DevTools listening on (\S+)/.exec(line)?.[1]
    if (endpoint) break
  }
  // Reading goes on without use, as a full pipe could block the browser.
  child.stderr.resume()
  const browser = await chromium.connectOverCDP(endpoint ?? '')
  const page = browser.contexts()[0]?.pages()[0]
  if (!page) throw new Error('The browser did not start')
  return {
    page,
    async kill() {
      // Listens before the signal is sent, or the exit could pass unnoticed.
      const ended = once(child, 'exit')
      // A negative id means the whole process group, so the browser's helper processes in it end
      // too.
      process.kill(-(child.pid ?? 0), 'SIGKILL')
      await ended
    },
  }
}

const nameField = (page: Page) => page.getByRole('main').getByLabel('Name').first()

async function openProject(page: Page): Promise<number> {
  await page.goto(`${address}/project/kaltes-ufer?tab=general`)
  // The number at the end of the name is the last edit that was kept: "Edit 12" gives 12, a name
  // without one gives 0.
  return Number(/\d+$/.exec(await nameField(page).inputValue())?.[0] ?? 0)
}

/** Edits until the browser is gone. Answers the last edit that was shown as saved, and when each was finished. */
async function editUntilKilled(page: Page, kill: () => Promise<void>, first: number) {
  const status = page.getByRole('status').filter({ hasText: /Sav/ })
  const finishedAt = new Map<number, number>()
  // If the browser dies before the first save shows, the last saved edit is the one found at the
  // start.
  let shownAsSaved = first - 1
  let killedAt = 0
  const killed = new Promise<void>((resolve) => {
    setTimeout(() => {
      killedAt = performance.now()
      resolve(kill())
    }, Math.random() * longestRoundMs)
  })
  try {
    for (let edit = first; !killedAt; edit++) {
      await nameField(page).fill(`Edit ${edit}`)
      await page.keyboard.press(edit % 2 ? 'Enter' : 'Tab')
      finishedAt.set(edit, performance.now())
      while (!(await status.innerText()).startsWith('Saved')) await page.waitForTimeout(5)
      shownAsSaved = edit
    }
  } catch (error) {
    // Once the kill has begun, failing page calls are expected and end the loop. An earlier error
    // is a real one.
    if (!killedAt) throw error
  }
  await killed
  // An edit that was never finished has an age of 0.
  return { shownAsSaved, ageOf: (edit: number) => killedAt - (finishedAt.get(edit) ?? killedAt) }
}

/** Ends the browser at random moments while somebody edits, and looks in the same profile for what is left. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async () => {
    const profile = mkdtempSync(join(tmpdir(), 'kills-'))
    let browser = await openBrowser(profile)
    try {
      await seedState(browser.page, sampleState(1), address)
      let found = await openProject(browser.page)
      let edits = 0
      let lost = 0
      let longestRisk = 0
      for (let round = 0; round < rounds; round++) {
        const before = found
        const { shownAsSaved, ageOf } = await editUntilKilled(browser.page, browser.kill, found + 1)
        browser = await openBrowser(profile)
        found = await openProject(browser.page)
        edits += found - before
        // With 12 shown as saved and 10 found, 2 are lost. Finding 13 is no loss, as an edit may
        // be stored before the page says so.
        lost += Math.max(0, shownAsSaved - found)
        // The edit after the one found is the oldest that is missing, so its age at the kill is
        // the longest time a finished edit was at risk.
        longestRisk = Math.max(longestRisk, ageOf(found + 1))
      }
      return [
        { name: `shown as saved and lost, of ${edits} edits`, value: lost, unit: 'edits', target: 0 },
        { name: 'oldest finished edit that was lost', value: longestRisk, unit: 'ms', target: 300 },
      ]
    } finally {
      // The browser has to be gone before its profile is deleted, since it still writes there.
      await browser.kill()
      rmSync(profile, { recursive: true })
    }
  })
