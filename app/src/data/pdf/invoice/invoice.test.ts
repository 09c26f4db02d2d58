/*
 * Makes whole invoices from samples and looks for words and sums in the text read back from the
 * PDF. Most tests go through `textOf`, which prints with `print` and joins the pages; they vary a
 * sample by spreading it, so the shared samples stay unchanged. The test of identical files calls
 * `generateDocument` with a generator of its own, because it has to change the fonts kept there
 * between two runs.
 */
import { expect, it } from 'vitest'
import { defaultBlocks } from '@/data/pdf-templates'
import { textOfPdf } from '../../../../test/pdfText'
import { sampleInvoice, sampleInvoices } from '../../../../test/sampleInvoices'
import { generateDocument } from '../generateDocument'
import { loadPdfGenerator, readRegisteredVfs } from '../pdfGenerator'
import { pdfMaker } from '../pdfMaker'
import { keepFonts, practise } from '../practise'
import type { InvoiceDocument } from './invoiceDocument'

/**
 * Without an explicit locale the paper follows the language in its contents, then German; that is
 * why sums are expected as "4.943,12" unless a test asks for English.
 */
const print = (data: InvoiceDocument, locale = data.contents.language ?? 'de') =>
  pdfMaker.makePdf({ kind: 'invoice', locale, createdAt: '2026-06-01T00:00:00Z', data })

const textOf = async (data: InvoiceDocument, locale?: 'de' | 'en') =>
  (await textOfPdf(await print(data, locale))).join('\n')

// Worked out by hand.
it.each([
  // 4,800 + 216 + 80, less 3 % (152.88), plus 19 % of 4,943.12
  ['discounts', ['216,00', '80,00', '−152,88', '4.943,12', '939,19', '5.882,31', '2 % Skonto']],
  // 101.01 at 19 %, 59.90 at 7 %, 20.00 free, less 27.92, 16.55 and 5.53 of the 50
  ['mixedRates', ['1,01', '−50,00', '19 % auf 73,09', '13,89', '7 % auf 43,35', '3,03', '147,83']],
  ['reverseCharge', ['900,00', 'Art. 196 MwStSystRL', 'ATU12345678']],
  ['cancellation', ['storniere ich', 'RE-2026-0006 vom 1. Februar 2026', '−147,83']],
  ['closing', ['SCHLUSSRECHNUNG', '−1.000,00', '−500,00', '3.500,00', '665,00', '4.165,00']],
] as const)('prints the sums of an invoice with %s', async (name, parts) => {
  // The minus expected in these texts is the sign "−", not a hyphen. In the closing invoice 3,500
  // remain after 1,000 and 500 are taken off; 19 % of that is 665, which makes 4,165.
  const text = await textOf(sampleInvoices[name])
  for (const part of parts) expect(text).toContain(part)
})

it('takes off what was paid before below the discount, but for papers from before', async () => {
  const { closing } = sampleInvoices
  const invoice = { ...closing.invoice, globalDiscount: { type: 'percent', value: 5 } as const }
  // Gives the positions of the discount and of the first deduction in the text, so that comparing
  // the two numbers tells which is printed first.
  const placesIn = async (contents = closing.contents) => {
    const text = await textOf({ ...closing, invoice, contents })
    return ['Rabatt 5 %', '−1.000,00'].map((part) => text.indexOf(part))
  }
  const [former = 0, formerPaid = 0] = await placesIn()
  // Without `deductsBelow` the deduction is still one of the ordinary lines, which come before the
  // discount.
  expect(formerPaid).toBeLessThan(former)
  const [discount = 0, paid = 0] = await placesIn({ ...closing.contents, deductsBelow: true })
  // A missing text has the position -1, which would pass the comparison below unnoticed.
  expect(discount).toBeGreaterThan(0)
  expect(discount).toBeLessThan(paid)
})

it('says in an own layout too how to pay, and which invoice is taken back', async () => {
  const layout = { blocks: defaultBlocks('invoice') }
  const invoice = await textOf({ ...sampleInvoices.discounts, layout })
  // The g flag makes `match` list every hit, so bank details printed by both the layout and the
  // standard text would count as 2 and fail.
  expect(invoice.match(/IBAN/g)).toHaveLength(1)
  const cancellation = await textOf({ ...sampleInvoices.cancellation, layout })
  expect(cancellation).toContain('RE-2026-0006 vom 1. Februar 2026')
  expect(cancellation).not.toContain('IBAN')
})

it.each([
  ['US', { bic: 'COLOUS55' }, 'ACCOUNT NUMBER 4410027', 'ROUTING NUMBER 102000021 BIC COLOUS55'],
  ['GB', { iban: 'GB29NWBK60161331926819' }, 'IBAN GB29', 'ACCOUNT NUMBER 4410027 SORT CODE 102000021'],
])('names the account of a seller in %s by its number', async (countryCode, bank, ...parts) => {
  const { discounts } = sampleInvoices
  const seller = { companyName: 'Elm', countryCode, accountNumber: '4410027', bankCode: '102000021', ...bank }
  // The language set here is also the locale of the print, hence the English labels in the
  // expected parts.
  const text = await textOf({ ...discounts, contents: { ...discounts.contents, language: 'en', seller } })
  // Label and value may stand on separate lines of the extracted text, so runs of white space
  // become one space before the search.
  for (const part of parts) expect(text.replaceAll(/\s+/g, ' ')).toContain(part)
})

it('names no VAT of 0% where the seller’s country has none', async () => {
  const { discounts } = sampleInvoices
  // Every line gets the rate 0, so that the seller's country is all that differs between the two
  // prints.
  const lineItems = discounts.invoice.lineItems?.map((line) => ({ ...line, taxRate: 0 }))
  const textFrom = (countryCode: string) =>
    textOf({
      ...discounts,
      invoice: { ...discounts.invoice, lineItems },
      contents: { ...discounts.contents, language: 'en', seller: { companyName: 'Elm', countryCode } },
    })
  expect(await textFrom('GB')).toContain('VAT 0%')
  expect(await textFrom('US')).not.toContain('VAT')
})

it('asks nobody to pay what came before the invoice', async () => {
  // No layout means the standard look; the other round prints the blocks of an own layout, which
  // must keep quiet about payment too.
  for (const layout of [null, { blocks: defaultBlocks('invoice') }]) {
    const text = await textOf({ ...sampleInvoices.paidBefore, layout })
    expect(text).toContain('Bezahlt am 15. Februar 2026')
    expect(text).not.toMatch(/IBAN|Zahlbar|überweisen|Skonto/)
  }
})

it('says at its foot that programs can read it, but for papers from before', async () => {
  const { discounts } = sampleInvoices
  const marked = { ...discounts, contents: { ...discounts.contents, namesEInvoice: true } }
  expect(await textOf(discounts)).not.toContain('E-Rechnung')
  for (const layout of [null, { blocks: defaultBlocks('invoice') }])
    expect((await textOf({ ...marked, layout })).match(/E-Rechnung/g)).toHaveLength(1)
  // The flag alone is not enough: without either tax number the file holds no invoice for
  // programs, so the mark must be absent.
  const seller = { ...marked.contents.seller, steuernummer: '', ustIdNr: '' }
  expect(await textOf({ ...marked, contents: { ...marked.contents, seller } })).not.toContain('E-Rechnung')
})

it('shows no tax where none is charged', async () => {
  // Only the word followed by a digit, as in a tax row with its rate, is refused; a note on the
  // exemption may still use the word.
  for (const name of ['reverseCharge', 'smallBusiness', 'outsideEu'] as const)
    expect(await textOf(sampleInvoices[name], 'de')).not.toMatch(/Umsatzsteuer \d/)
})

it('is the same file whenever it is made, also with fonts that were kept from another paper', async () => {
  const generator = await loadPdfGenerator()
  const request = { kind: 'invoice', locale: 'de', createdAt: '', data: sampleInvoices.discounts } as const
  const bytes = async () => Buffer.from(await (await generateDocument(generator, request)).arrayBuffer())
  // Made before any fonts are kept, as the measure for all later runs.
  const first = await bytes()
  expect(first.equals(await bytes())).toBe(true)
  keepFonts(generator, await practise(generator))
  // Proves that the kept fonts really reached the generator; otherwise the comparisons below would
  // only repeat the first one.
  expect(readRegisteredVfs(generator)?.['Ubuntu-Bold.ttf']).toHaveProperty('layout')
  expect(first.equals(await bytes())).toBe(true)
  // A second run with the kept fonts shows that using them once does not change them for the next
  // paper.
  expect(first.equals(await bytes())).toBe(true)
})

it('prints 500 lines and letters that no font has, and marks drafts', async () => {
  // Enough lines to run over many pages, each with signs outside the Latin alphabet.
  const lineItems = Array.from({ length: 500 }, (_, index) => ({
    id: `${index}`,
    description: `Line ${index} 灯光 → ∆`,
    quantity: 1,
    unitPrice: 1,
  }))
  const draft = sampleInvoice({ lineItems, status: 'draft', invoiceNumber: null }, { language: 'en' })
  const pages = await textOfPdf(await print(draft))
  // Counts the numbered descriptions over all pages, so a line lost or doubled at a page break
  // changes the 500.
  expect(pages.join('').match(/Line \d+ /g)).toHaveLength(500)
  expect(pages[0]).toContain('—')
})

it('prints a first draft, of which neither days nor customer nor seller are known', async () => {
  const draft = sampleInvoice(
    {
      status: 'draft',
      invoiceNumber: null,
      customerSnapshot: {},
      customerReference: '',
      leistungsdatumStart: null,
      leistungsdatumEnd: null,
    },
    { seller: {} },
  )
  // English is passed explicitly, so the empty sums are written with a point.
  expect(await textOf(draft, 'en')).toContain('0.00')
})
