/*
 * Publishes a quote of 100 lines and measures what its customer waits for on a first visit. The
 * selling side runs once, through the account client, and yields the path of the link. Each round
 * then opens that path as a new visit, enters the postal code and times the quote, and closes its
 * context. Download size and contents come from the first round, the time from the median of all.
 */
import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { createAccount } from '../e2e/support/account'
import { publishQuote } from '../src/data/quotes/public/quoteLinks'
import type { QuoteLineItem } from '../src/data/records/customerQuotes'
import { visitFirst } from './firstLoad'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const rounds = 5
const code = '25813'
const seal = 'a'.repeat(64)
/** What only these parts of the application have in them. */
const foreign = {
  sync: 'sync_entities',
  'the large client': 'GoTrue',
  'the PDF generator': 'Ubuntu-Regular.ttf',
}

/** A quote of 100 lines, as its seller has sent it. Answers the path of its link. */
async function sendQuote(): Promise<string> {
  const { device } = await createAccount(address)
  const id = randomUUID()
  const number = { p_document_id: id, p_year: 2026, p_seal: seal, p_prefix: 'ANG' }
  // The number is issued for the same id, seal and year that the quote uses below, and before it
  // is published. An error throws here, so no link is made for a quote without its number.
  await device.rpc('issue_quote_number', number).throwOnError()
  const token = await publishQuote(device, {
    uid: (await device.auth.getUser()).data.user?.id ?? '',
    quote: {
      id,
      quoteNumber: 'ANG-2026-0001',
      validUntil: '2999-12-31',
      language: 'en',
      customerSnapshot: { name: 'Halligkind Film', postalCode: code },
      lineItems: Array.from({ length: 100 }, (_, index): QuoteLineItem => {
        // Indexes 0, 10, 20 and so on to 90 are optional, which makes 10 optional lines and 90
        // regular ones.
        const kind = index % 10 ? 'regular' : 'optional'
        return { id: `${index}`, kind, description: `Line ${index}`, quantity: 3, unitPrice: 90, taxRate: 19 }
      }),
    },
    seller: { companyName: 'Mira Vehling' },
    contentHash: seal,
    paper: new Blob(['%PDF-1.7'], { type: 'application/pdf' }),
  })
  return `/q/${token}`
}

async function timeQuote(page: Page): Promise<number> {
  // The code is filled in before the clock starts, so only the way from the press to the visible
  // price counts.
  await page.getByLabel('Postal code of your address').fill(code)
  const start = performance.now()
  await page.getByRole('button', { name: 'Open quote' }).click()
  await page.locator('.price b').waitFor()
  return performance.now() - start
}

/** What a customer waits for who opens the link to a quote for the first time. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const path = await sendQuote()
    const times: number[] = []
    let first: Awaited<ReturnType<typeof visitFirst>> | undefined
    for (let round = 0; round < rounds; round++) {
      const visit = await visitFirst(browser, 'en-US', path)
      times.push(await timeQuote(visit.page))
      await visit.context.close()
      // Keeps just the visit of round 0. Its context is closed by now, but the list of files and
      // the size are still at hand.
      first ??= visit
    }
    const { taken = [], kilobytes = 0 } = first ?? {}
    // A part counts as loaded when its mark occurs in at least one fetched file. Its name then
    // goes into the label of the figure, so a missed target tells which part came along.
    const parts = Object.entries(foreign).filter(([, mark]) => taken.some((file) => file.includes(mark)))
    return [
      {
        name: 'code and texts until the postal code is asked for, gzipped',
        value: kilobytes,
        unit: 'kB',
        target: 250,
      },
      {
        name: `what is not needed there${parts.length ? ` (${parts.map(([name]) => name).join(', ')})` : ''}`,
        value: parts.length,
        unit: 'parts',
        target: 0,
      },
      {
        name: 'from the postal code to the quote of 100 lines',
        value: median(times),
        unit: 'ms',
        target: 1000,
      },
    ]
  })
