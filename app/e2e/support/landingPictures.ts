/*
 * Takes screenshots of chosen parts of the built application and writes them to a folder as WebP
 * files. A table names the page, window and crop for each picture, and its entries are multiplied
 * by look and language into one list of jobs. Three workers take from that list until it is empty.
 * Each job gets a fresh browser context, fills it with the sample state before the page loads,
 * waits until the page is at rest, then crops, converts and saves.
 */
import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { address, withBuiltApp } from '../../bench/support/serve'
import { landingState } from './landingState'
import { seedState } from './seed'

interface Part {
  /** Pages lay themselves out by it. */
  window: [width: number, height: number]
  /** Where the picture begins, and how far from there. */
  at: string
  skip: [x: number, y: number]
  size: [width: number, height: number]
  /** How wide the file is, for sharp screens. */
  pixels: number
}

/**
 * A missing `wide` or `phone` means that no such picture is taken, while an empty object takes one
 * with the defaults below.
 */
interface Picture {
  path: string
  prepare?: (page: Page) => Promise<void>
  wide?: Partial<Part>
  phone?: Partial<Part>
}

/**
 * Sizes are in CSS pixels, but the screen has two pixels for each: 768 wide is captured as 1536
 * and shrunk to 960. The phone's 390 becomes 780, which is kept as it is.
 */
const wide: Part = { window: [768, 900], at: 'main', skip: [0, 0], size: [768, 504], pixels: 960 }
const phone: Part = { window: [390, 900], at: 'main', skip: [0, 0], size: [390, 330], pixels: 780 }
const tab = (name: string) => `/project/kaltes-ufer?tab=${name}`
const paper = '.ui-paper-preview canvas'
const plan = '.floor-plan .stage > canvas'

const pictures: Record<string, Picture> = {
  app: {
    path: tab('gear-list'),
    wide: { window: [1440, 900], at: 'body', size: [1440, 900], pixels: 1800 },
  },
  phone: {
    path: tab('gear-list'),
    wide: { window: [390, 780], at: 'body', size: [390, 780], pixels: 780 },
  },
  power: { path: tab('camera-package'), wide: { window: [640, 900], size: [640, 420] }, phone: {} },
  list: { path: tab('gear-list'), wide: { skip: [0, 44] }, phone: { skip: [0, 50] } },
  days: {
    path: tab('call-sheets'),
    // The title must match the call sheet in `landingState`, and the preview has to be drawn
    // before it can be measured.
    prepare: async (page) => {
      await page.getByText('Kaltes Ufer 13').click()
      await page.locator(paper).first().waitFor()
    },
    wide: { window: [1600, 1000], at: paper, size: [500, 328] },
    phone: { window: [1600, 1000], at: paper },
  },
  plan: {
    path: `${tab('preproduction')}&view=floorplan`,
    wide: { window: [768, 640], at: plan, skip: [80, 0], size: [640, 420] },
    phone: { window: [390, 640], at: plan, skip: [0, 90] },
  },
  hours: {
    path: '/time-tracking',
    wide: { window: [1200, 900], at: '.time-list', size: [640, 420] },
    phone: { at: '.time-day:not(.is-empty)' },
  },
  gear: { path: '/owned-gear', wide: { skip: [0, 84] }, phone: { skip: [0, 58] } },
  money: { path: tab('budget'), wide: { skip: [0, 44] }, phone: {} },
}

/** Browsers write this format, and it is a third of a PNG. */
const toWebp = async (page: Page, png: Buffer, width: number): Promise<Buffer> => {
  // The work happens inside the page, where bytes can't be passed as they are, so the picture
  // travels as base64 in both directions.
  const text = await page.evaluate(
    async ([data, width]) => {
      const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob())
      // The height follows from the width: a capture of 1536 × 1008 at width 960 becomes 630 high.
      const canvas = new OffscreenCanvas(width, Math.round((image.height * width) / image.width))
      const context = canvas.getContext('2d')
      if (!context) throw new Error('This browser draws nothing')
      context.imageSmoothingQuality = 'high'
      context.drawImage(image, 0, 0, canvas.width, canvas.height)
      const blob = await canvas.convertToBlob({ type: 'image/webp', quality: 0.8 })
      const bytes = new Uint8Array(await blob.arrayBuffer())
      // `btoa` takes one character per byte. They are made one at a time because a whole picture
      // would be too many arguments for a single `fromCharCode` call.
      return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
    },
    [png.toString('base64'), width] as const,
  )
  return Buffer.from(text, 'base64')
}

/** Pictures parts of the application for the page about it, in both looks and languages. */
export const takePictures = (folder: string, wanted: string[]): Promise<number> =>
  withBuiltApp(async (browser) => {
    // An empty list asks for every picture; names that the table lacks are ignored.
    const names = Object.keys(pictures).filter((name) => !wanted.length || wanted.includes(name))
    // An entry with both parts gives 2 × 2 looks × 2 languages = 8 jobs, one with only `wide`
    // gives 4.
    const jobs = names.flatMap((name) => {
      const picture = pictures[name] as Picture
      const parts = [
        ...(picture.wide ? [{ kind: '', part: { ...wide, ...picture.wide } }] : []),
        ...(picture.phone ? [{ kind: 'phone-', part: { ...phone, ...picture.phone } }] : []),
      ]
      return parts.flatMap((part) =>
        (['light', 'dark'] as const).flatMap((look) =>
          ['en', 'de'].map((language) => ({ name, picture, ...part, look, language })),
        ),
      )
    })
    // Counted now, because the workers empty the list.
    const count = jobs.length
    const work = async () => {
      // Nothing is awaited between looking and taking, so two workers never get the same job.
      for (let job = jobs.shift(); job; job = jobs.shift()) {
        const { name, picture, kind, part, look, language } = job
        const [width, height] = part.window
        // The window decides, not the kind: the entry `phone` is a `wide` part with a window of
        // 390 and counts as a phone, while the phone picture of `days` uses a window of 1600 and
        // does not.
        const isPhone = width < 640
        const context = await browser.newContext({
          baseURL: address,
          viewport: { width, height },
          locale: language === 'de' ? 'de-DE' : 'en-US',
          hasTouch: isPhone,
          isMobile: isPhone,
          deviceScaleFactor: 2,
          reducedMotion: 'reduce',
          colorScheme: look,
          serviceWorkers: 'block',
        })
        const page = await context.newPage()
        page.setDefaultTimeout(180_000) // for machines with other work
        // The theme comes after the spread so that it wins over any preferences in the sample, and
        // it agrees with the context's colour scheme.
        await seedState(page, { ...landingState(language), preferences: { theme: look } })
        await page.goto(picture.path)
        await page.locator('html[data-mounted="true"]').waitFor()
        await picture.prepare?.(page)
        await page.waitForFunction(() => !document.querySelector('.ui-skeleton, .ui-turning'))
        await page.waitForTimeout(800)
        await page.evaluate(() => scrollTo(0, 0)) // Some pages begin with today.
        const start = page.locator(part.at).first()
        await start.scrollIntoViewIfNeeded()
        // Measured only after scrolling, since both the box and the crop count from the corner of
        // the window.
        const { x = 0, y = 0 } = (await start.boundingBox()) ?? {}
        const [left, top] = part.skip
        const clip = { x: x + left, y: y + top, width: part.size[0], height: part.size[1] }
        const png = await page.screenshot({ clip })
        const file = `${folder}/${name}-${kind}${look}-${language}.webp`
        // The conversion runs in this same page, so the context may close only afterwards.
        await writeFile(file, await toWebp(page, png, part.pixels))
        await context.close()
      }
    }
    await Promise.all([work(), work(), work()])
    return count
  })
