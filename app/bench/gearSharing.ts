import { arrive } from '../e2e/support/people'
import { seedState } from '../e2e/support/seed'
import type { UserRentalHouse } from '../src/data/records/userRentalHouses'
import { buildSelfHouse } from '../src/data/rental-houses'
import { hashedSteps } from '../src/data/rental-houses/services/publishRentalCatalog'
import { address, type Figure, median, withBuiltApp } from './support/serve'

/** After the 10 seconds that publishing waits: what is sent then is sent without a reason. */
const quietMs = 30_000

/** Each register is new, as nothing of an item is known before it is first copied. */
const register = () =>
  Array.from({ length: 1000 }, (_, index) => ({
    id: `gear-${index}`,
    label: `${['Tarn', 'Velden', 'Skerra monitor', 'Orlo battery', 'Brink'][index % 5]} ${index}`,
    quantity: 1 + (index % 4),
  }))

/** The longest that copying 1,000 items keeps the page from anything else, as it pauses after 8 ms. */
function longestBlock(): number {
  const house = buildSelfHouse({ uid: 'u', authEmail: 'a@b.example' }) as UserRentalHouse
  const steps = hashedSteps({ house, ownedGear: register(), gearSets: [], deviceLibrary: [] })
  let longest = 0
  let started = performance.now()
  for (;;) {
    const { done } = steps.next()
    const block = performance.now() - started
    longest = Math.max(longest, block)
    if (done) return longest
    if (block > 8) started = performance.now()
  }
}

/** Gear that others see by a link: what publishing costs, and whether it rests without a change. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const { page } = await arrive(browser, address)
    await seedState(page, { version: 253, ownedGear: register() })
    await page.goto('/owned-gear')
    await page.getByRole('button', { name: 'More actions' }).first().click()
    await page.getByRole('menuitem', { name: 'Share my gear' }).click()
    await page.getByRole('switch', { name: 'Public link' }).click()
    await page.getByRole('link', { name: /\/rh\// }).waitFor()
    await page.waitForTimeout(15_000)
    let requests = 0
    page.on('request', (request) => {
      if (request.url().includes('rental_house_catalogs')) requests += 1
    })
    await page.waitForTimeout(quietMs)
    const blocks = Array.from({ length: 9 }, longestBlock)
    return [
      { name: 'longest block while publishing 1,000 items', value: median(blocks), unit: 'ms', target: 10 },
      { name: 'requests in half a minute without changes', value: requests, unit: '', target: 0 },
    ]
  })
