import { readdirSync, readFileSync } from 'node:fs'
import { tourGroups, tourMeta } from '../src/features/help/tours/tourMeta'
import type { Walkthrough, WalkthroughStep } from '../src/features/help/tours/walkthrough'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Locator, type Page, test } from './support/test'
import { tourState } from './support/tourState'

const folder = new URL('../src/features/help/walkthroughs/', import.meta.url)
const readTours = (path: string) =>
  readdirSync(new URL(path, folder))
    .filter((file) => file.endsWith('.json'))
    .map((file) => JSON.parse(readFileSync(new URL(path + file, folder), 'utf8')) as Walkthrough)
const tours = { en: readTours('./'), de: readTours('./de/') }
const words = {
  en: { show: 'Show me around', start: 'Start', next: 'Next', done: 'Done' },
  de: { show: 'Zeig mir alles', start: 'Starten', next: 'Weiter', done: 'Fertig' },
}
const firstTour = 'first-time-setup'

/** All of them take minutes: `EVERY_TOUR=1 npm test tours`. */
const isTaken = ({ id }: Walkthrough) => Boolean(process.env.EVERY_TOUR) || id === 'gear-list'

const findLit = (page: Page, name: string) =>
  page.locator(`[data-tour~="${name}"]:not(.tour *):visible`).first()

/** What a person reads on a thing, or hears of it. */
const namesOf = (target: Locator) =>
  target.evaluate((element) =>
    [element, ...element.querySelectorAll('*')]
      .flatMap((part) => [part.getAttribute('aria-label'), part.getAttribute('placeholder')])
      .concat(element.textContent)
      .join(' '),
  )

/** Whether a press in its middle, or in that of its part in view, arrives there. */
const isFree = (target: Locator) =>
  target.evaluate((element) => {
    const { left, right, top, bottom } = element.getBoundingClientRect()
    const x = (Math.max(0, left) + Math.min(innerWidth, right)) / 2
    const y = (Math.max(0, top) + Math.min(innerHeight, bottom)) / 2
    return element.contains(document.elementFromPoint(x, y))
  })

async function doWhatIsAsked(page: Page, { event, target }: NonNullable<WalkthroughStep['waitFor']>) {
  const thing = findLit(page, target)
  const field = thing.locator('input, textarea').first()
  if (event === 'click') return thing.click()
  if (event === 'focus') return field.click()
  if (event === 'input') return field.fill('V-Mount')
  await field.click()
  await page.getByRole('option').nth(1).click()
}

async function takeTour(page: Page, tour: Walkthrough, lang: 'en' | 'de') {
  const card = page.locator('.tour-card')
  const { width } = page.viewportSize() ?? { width: 0 }
  const missing = { wide: width < 768, sidebar: width < 1024, 'bottom-bar': width >= 1024, keys: false }
  for (const step of tour.steps.filter(({ only }) => !only || !missing[only])) {
    await test.step(step.id, async () => {
      const title = step.title.replace('{mascot}', 'Mr Zorbit').replaceAll("'", '')
      await expect(card.getByRole('heading')).toContainText(title)
      if (step.target) {
        const target = findLit(page, step.target)
        await expect(page.locator('.tour-light:not(.is-nowhere)')).toBeVisible()
        await expect(target).toBeInViewport()
        await expect.poll(() => isFree(target), `${step.id} is covered`).toBe(true)
        const named = [...step.content.matchAll(/'([^']+)'/g)].map(([, name]) => name ?? '')
        if (named.length) {
          await expect
            .poll(async () => {
              const shown = await namesOf(target)
              return named.some((name) => shown.includes(name)) ? 'named' : `${named} is called ${shown}`
            })
            .toBe('named')
        }
      }
      if (step.id === 'choose-camera') await expectAccessible(page)
      if (step.waitFor) await doWhatIsAsked(page, step.waitFor)
      if (!step.waitFor || step.waitFor.event === 'input') {
        await card
          .getByRole('button', { name: new RegExp(`^(${words[lang].next}|${words[lang].done})$`) })
          .click()
      }
    })
  }
  await expect(card).toBeHidden()
}

/** Back to the list as by a link: loading everything anew for each tour would take most of the time. */
async function openList(page: Page) {
  if (await page.getByRole('dialog').count()) return void (await page.goto('/help/tours'))
  await page.evaluate(() => {
    history.pushState(null, '', '/help/tours')
    dispatchEvent(new PopStateEvent('popstate'))
  })
}

/** One after the other, as somebody curious would. A tour that isn't true doesn't keep the others from being taken. */
async function takeAll(page: Page, taken: readonly Walkthrough[], lang: 'en' | 'de') {
  const faults: string[] = []
  await page.goto('/help/tours')
  for (const tour of taken) {
    await test.step(tour.id, async () => {
      try {
        const start = `${words[lang].start}: ${tour.title}`
        await page.getByRole('button', { name: start, exact: true }).click()
        await takeTour(page, tour, lang)
        await openList(page)
      } catch (error) {
        faults.push(`${tour.id}: ${error instanceof Error ? error.message : error}`)
        // It would go on after the reload.
        await page.evaluate(() => sessionStorage.removeItem('kelvora.openTour'))
        await page.goto('/help/tours')
      }
    })
  }
  expect(faults).toEqual([])
}

/** Its new project would be the one that the others are shown in. */
const beginsProject = 'creating-project'

for (const lang of ['en', 'de'] as const) {
  for (const [width, height] of [
    [1280, 800],
    [390, 844],
  ] as const) {
    test.describe(`${lang}, ${width} px`, () => {
      test.use({ viewport: { width, height }, locale: lang === 'de' ? 'de-DE' : 'en-US' })
      test('the first tour is true', async ({ page }) => {
        const [tour] = tours[lang].filter(({ id }) => id === firstTour)
        await page.goto('/')
        await page.getByRole('button', { name: words[lang].show }).click()
        if (tour) await takeTour(page, tour, lang)
      })
      for (const group of tourGroups) {
        const taken = tours[lang]
          .filter((tour) => isTaken(tour) && tour.id !== firstTour && tourMeta.get(tour.id)?.group === group)
          .sort((a, b) => Number(a.id === beginsProject) - Number(b.id === beginsProject))
        if (!taken.length) continue
        test(`the tours of "${group}" are true`, async ({ page, baseURL }) => {
          test.setTimeout(60_000 * (taken.length + 1))
          if (taken.some(({ id }) => tourMeta.get(id)?.needs?.includes('account')))
            await (await createAccount(new URL(baseURL ?? '').origin)).signIn(page.context())
          await seedState(page, tourState(lang))
          await takeAll(page, taken, lang)
        })
      }
    })
  }
}

test.describe('on a tablet held upright', () => {
  test.use({ viewport: { width: 768, height: 1024 } })
  test('the tour of the gear list is true in a project that has just begun', async ({ page }) => {
    await seedState(page, {
      projects: [{ id: 'new', name: 'Summer theatre', categories: [], temporaryGear: [] }],
    })
    await takeAll(
      page,
      tours.en.filter(({ id }) => id === 'gear-list'),
      'en',
    )
  })
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 390, height: 700 } })
  test('what a step lights lies under nothing that stays at the top', async ({ page }) => {
    await takeAll(
      page,
      tours.en.filter(({ id }) => id === 'lens-coverage'),
      'en',
    )
  })
})

test('a step about one dialog takes no other one for it', async ({ page }) => {
  await page.goto('/help/tours')
  await page.getByRole('button', { name: 'Start: Creating a Project' }).click()
  const newProject = page.getByRole('main').getByRole('button', { name: 'New Project' })
  await newProject.click()
  const card = page.locator('.tour-card')
  const light = page.locator('.tour-light:not(.is-nowhere)')
  await expect(card.getByRole('heading')).toContainText('Name it')
  await expect(light).toBeVisible()
  await page.getByRole('dialog', { name: 'New Project' }).getByRole('button', { name: 'Close' }).click()
  await page.keyboard.press('Control+k')
  await expect(page.getByRole('dialog', { name: 'Search' })).toBeVisible()
  await expect(card.getByRole('heading')).toContainText('This element is not visible')
  await expect(light).toHaveCount(0)
})

test('the quick search leads into a tour, and one that lacks something says where to get it', async ({
  page,
}) => {
  await page.goto('/calendar/feeds')
  await page.getByRole('button', { name: words.en.show }).click()
  await expect(page.getByText('Needs an account.').first()).toBeInViewport()
  await expect(page.locator('#tour-calendar-feeds').getByRole('link', { name: 'Sign in' })).toBeFocused()

  await page.goto('/help/tours/time-tracking')
  await expect(page.locator('#tour-time-tracking')).toContainText('Needs a timesheet.')

  await page.keyboard.press('Control+k')
  const search = page.getByRole('dialog', { name: 'Search' })
  await search.getByRole('combobox').fill('lens shimming')
  await search.getByRole('option', { name: 'Lens shimming guide' }).click()
  await expect(page.locator('.tour-card').getByRole('heading')).toContainText('Type what you measured')
  await expect(page).toHaveURL(/shimming-guide/)
})
