import { readdirSync, readFileSync } from 'node:fs'
import { expect, type Locator, type Page, test } from '@playwright/test'
import { tourMeta } from '../src/features/help/tours/tourMeta'
import type { Walkthrough, WalkthroughStep } from '../src/features/help/tours/walkthrough'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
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
const isTaken = ({ id }: Walkthrough) =>
  Boolean(process.env.EVERY_TOUR) || [firstTour, 'gear-list'].includes(id)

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
  const missing = { sidebar: width < 1024, 'bottom-bar': width >= 1024, keys: false }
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
        if (named.length)
          await expect
            .poll(async () => {
              const shown = await namesOf(target)
              return named.some((name) => shown.includes(name)) ? 'named' : `${named} is called ${shown}`
            })
            .toBe('named')
      }
      if (step.id === 'choose-camera') await expectAccessible(page)
      if (step.waitFor) await doWhatIsAsked(page, step.waitFor)
      if (!step.waitFor || step.waitFor.event === 'input')
        await card
          .getByRole('button', { name: new RegExp(`^(${words[lang].next}|${words[lang].done})$`) })
          .click()
    })
  }
  await expect(card).toBeHidden()
}

for (const lang of ['en', 'de'] as const)
  for (const [width, height] of [
    [1280, 800],
    [390, 844],
  ] as const)
    test.describe(`${lang}, ${width} px`, () => {
      test.use({ viewport: { width, height }, locale: lang === 'de' ? 'de-DE' : 'en-US' })
      for (const tour of tours[lang].filter(isTaken))
        test(`the tour "${tour.id}" is true`, async ({ page, baseURL }) => {
          if (tourMeta.get(tour.id)?.needs?.includes('account'))
            await (await createAccount(new URL(baseURL ?? '').origin)).signIn(page.context())
          if (tour.id === firstTour) {
            await page.goto('/')
            await page.getByRole('button', { name: words[lang].show }).click()
          } else {
            await seedState(page, tourState(lang))
            await page.goto('/help/tours')
            await page
              .getByRole('button', { name: `${words[lang].start}: ${tour.title}`, exact: true })
              .click()
          }
          await takeTour(page, tour, lang)
        })
    })
