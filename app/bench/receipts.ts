/*
 * Prints made-up receipts, takes photos of them and counts how often the reading gets a field
 * wrong. Two pages of one browser work together: the studio takes the photo, and the bench page
 * reads it. The receipts go through one at a time, and what was read is kept beside what was
 * printed. The figures for mistakes, times and sizes are all drawn from that one list at the end.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { root } from '../../tools/setup.mjs'
import { readingFiles } from '../build/readingFiles'
import { withBenchPage } from './support/benchPage'
import type { ReadPhoto } from './support/readingPage/page'
import { photographReceipt, photoScale, photoSize } from './support/receipts/photographReceipt'
import { type PrintedReceipt, printReceipts } from './support/receipts/printReceipts'
import { type Figure, median } from './support/serve'

const count = 40
/**
 * From this confidence on, a reading counts as one that claims to be sure.
 */
const sure = 0.85
/** The photos and what was read of them stay here, to look at. */
const folder = join(root, 'node_modules/.cache/receipts')

async function readReceipt(page: Page, studio: Page, receipt: PrintedReceipt, index: number) {
  const photo = await photographReceipt(studio, receipt)
  // Numbers start at 01 and have two digits, so the files sort in the order of reading. Photo and
  // text share the name, and a new run writes over them.
  const name = join(folder, String(index + 1).padStart(2, '0'))
  writeFileSync(`${name}.jpg`, photo)
  // The photo enters the page as text within the call. JSON.stringify puts it in quotes, which
  // makes it a valid string in the evaluated code.
  const address = `data:image/jpeg;base64,${photo.toString('base64')}`
  const read = await page.evaluate<ReadPhoto>(`readPhoto(${JSON.stringify(address)})`)
  writeFileSync(`${name}.txt`, `${read.text}\n\n${JSON.stringify(read.fields, null, 2)}\n`)
  return { receipt, ...read }
}
type Read = Awaited<ReturnType<typeof readReceipt>>

/**
 * Comparison is strict, so a field that wasn't found counts as wrong. The keys of this object also
 * name the fields that are counted and printed below.
 */
const isRight = {
  total: ({ receipt, fields }: Read) => fields.amount?.value === receipt.total,
  date: ({ receipt, fields }: Read) => fields.date?.value === receipt.date,
  vendor: ({ receipt, fields }: Read) => fields.vendor?.value === receipt.vendor,
  // No currency read is taken as euros, so it is right for a receipt in euros and wrong for any
  // other.
  currency: ({ receipt, fields }: Read) => (fields.currency?.value ?? 'EUR') === receipt.currency,
  // With a single rate, only the rate has to match. With several, each printed rate needs a line
  // with the same rate and amount: 7 and 19 % on the receipt ask for both. Further lines that were
  // read don't count against it. The rates are keys and therefore text, hence Number.
  tax: ({ receipt, fields }: Read) => {
    const { value, taxLines } = fields.taxRate ?? {}
    const rates = Object.entries(receipt.taxes)
    if (rates.length === 1) return value === Number(rates[0]?.[0])
    return rates.every(([rate, amount]) =>
      taxLines?.some(({ ratePercent, taxAmount }) => ratePercent === Number(rate) && taxAmount === amount),
    )
  },
}

/** Prints receipts, photographs them as people do, and reads them. */
export const run = (): Promise<Figure[]> =>
  withBenchPage(
    'readingPage',
    async (page) => {
      mkdirSync(folder, { recursive: true })
      // The studio has its own size and scale, so it is opened from the browser and not as a
      // sibling in the bench page's context. The browser can be null by its type, which the check
      // below rules out.
      const studio = await page
        .context()
        .browser()
        ?.newPage({ viewport: photoSize, deviceScaleFactor: photoScale })
      if (!studio) throw new Error('No browser for taking photos')
      const read: Read[] = []
      // One after another, so that no reading slows another and the first stays first.
      for (const [index, receipt] of printReceipts(count).entries())
        read.push(await readReceipt(page, studio, receipt, index))

      const wrong = (field: keyof typeof isRight) => read.filter((one) => !isRight[field](one))
      for (const field of Object.keys(isRight) as (keyof typeof isRight)[]) {
        for (const { receipt } of wrong(field)) console.log(`  wrong ${field}: ${receipt.name}`)
      }
      // Leaves out the first receipt, which has a figure of its own below, and turns milliseconds
      // into seconds before the median is taken.
      const timeOf = (isWanted: (receipt: PrintedReceipt) => boolean) =>
        median(
          read
            .slice(1)
            .filter(({ receipt }) => isWanted(receipt))
            .map(({ duration }) => duration / 1000),
        )
      // A wrong total without a confidence counts as 0 and so as not sure. Receipts of 30 to 70
      // lines that aren't pages enter the counts of mistakes, but none of the times by size.
      return [
        { name: `wrong totals of ${count}`, value: wrong('total').length, unit: '', target: 2 },
        {
          name: 'wrong ones that claim to be sure',
          value: wrong('total').filter(({ fields }) => (fields.amount?.confidence ?? 0) >= sure).length,
          unit: '',
          target: 0,
        },
        ...(['date', 'vendor', 'currency', 'tax'] as const).map((field) => ({
          name: `wrong: ${field}`,
          value: wrong(field).length,
          unit: '',
        })),
        { name: 'the first receipt', value: (read[0]?.duration ?? 0) / 1000, unit: 's', target: 6 },
        { name: 'an A4 page', value: timeOf(({ isPage }) => isPage), unit: 's', target: 3 },
        {
          name: 'a receipt of 75 lines',
          value: timeOf(({ lineCount }) => lineCount > 70),
          unit: 's',
          target: 5,
        },
        { name: 'a short receipt', value: timeOf(({ lineCount }) => lineCount < 30), unit: 's' },
        {
          name: 'longest task of the page meanwhile',
          value: Math.max(...read.map(({ task }) => task)),
          unit: 'ms',
          target: 50,
        },
        {
          name: 'largest file kept',
          value: Math.max(...read.map(({ bytes }) => bytes)) / 1000,
          unit: 'kB',
          target: 500,
        },
      ]
    },
    [readingFiles()],
  )
