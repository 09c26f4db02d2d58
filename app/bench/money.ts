/*
 * Times two views that add up a lot of money data: a budget of 500 extra lines while an amount is
 * typed, and the dashboard over years of rentals. Each scenario has its own state builder and its
 * own page, seeded before it is opened. The budget is timed by key through timeKey, the dashboard
 * by timeDashboard, which runs inside the page. Both lists of times end as medians.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState, sampleState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const lines = 500
const rentals = 5000

function longBudget() {
  const state = sampleState(1)
  const customLines = Array.from({ length: lines }, (_, index) => ({
    id: `line-${index}`,
    label: `Line ${index}`,
    section: 'logistics',
  }))
  const amounts = customLines.map(({ id }, index) => [`custom_${id}`, 100 + index])
  for (const project of state.projects ?? [])
    project.budget = { ...Object.fromEntries(amounts), customLines, hotel: 9 }
  return state
}

/** Own gear that went out again and again, between 200 projects. */
function busyYears() {
  const state = largeState(200, 10)
  const ownedGear = Array.from({ length: 60 }, (_, index) => ({
    id: `gear-${index}`,
    label: `Gear ${index}`,
  }))
  // 7 and 12 share no factor, so the rentals spread over all 84 months from 2020 to 2026, about 60
  // in each. Index 13 falls into 2026-02. Three neighbouring pieces go out each time, and the
  // remainder wraps: rental 59 takes gear 59, 0 and 1.
  const rentalTransactions = Array.from({ length: rentals }, (_, index) => {
    const month = `${2020 + (index % 7)}-${String(1 + (index % 12)).padStart(2, '0')}`
    return {
      id: `rental-${index}`,
      status: 'returned' as const,
      start_date: `${month}-03`,
      end_date: `${month}-09`,
      items: [0, 1, 2].map((line) => ({
        id: `line-${line}`,
        gear_id: `gear-${(index + line) % 60}`,
        quantity: 1,
        price: 20,
      })),
    }
  })
  return { ...state, ownedGear, rentalTransactions }
}

/** From the press on the link to the painted dashboard, with all data loaded. */
const timeDashboard = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const start = performance.now()
    document.querySelector<HTMLElement>('a[href="/production-dashboard"]')?.click()
    // Looks once per frame for the first widget. One left over from an earlier round would end the
    // wait at once, so the dashboard must be closed before this is called.
    while (!document.querySelector('.production-widget')) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve)) // By the next task the frame is painted.
    return performance.now() - start
  })

/** A long budget, and the dashboard over all projects. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, longBudget())
    await page.goto('/project/kaltes-ufer?tab=budget')
    // The click puts the focus into the field, because the digits below go to whatever has it.
    await page.getByLabel('Planned: Hotel').click()
    await page.waitForTimeout(1500)
    const amounts: number[] = []
    for (const digit of '1234567') {
      amounts.push(await timeKey(page, digit, ['.budget-row.total']))
      await page.waitForTimeout(200)
    }

    const other = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(other, busyYears())
    await other.goto('/')
    await other.locator('.project-card').first().waitFor()
    const group = other.getByRole('button', { name: 'Business' }).first()
    // Pressed only when the group is closed, as a press on an open one would hide the link that
    // timeDashboard looks for.
    if ((await group.getAttribute('aria-expanded')) === 'false') await group.click()
    await other.waitForTimeout(1500)
    const openings: number[] = []
    for (let round = 0; round < 5; round++) {
      openings.push(await timeDashboard(other))
      // Going back and waiting for a project card removes the widgets before the next opening is
      // timed.
      await other.goBack()
      await other.locator('.project-card').first().waitFor()
      await other.waitForTimeout(500)
    }
    return [
      { name: `totals after a typed amount, ${lines} lines`, value: median(amounts), unit: 'ms', target: 17 },
      {
        name: 'Dashboard over 200 projects and 5,000 rentals',
        value: median(openings),
        unit: 'ms',
        target: 300,
      },
    ]
  })
