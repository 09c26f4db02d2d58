import { randomUUID } from 'node:crypto'
import { PDFDocument } from '@cantoo/pdf-lib'
import { publishQuote } from '../src/data/quotes/public/quoteLinks'
import type { Quote, QuoteLineItem } from '../src/data/records/customerQuotes'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

const lenses = { kind: 'alternative' as const, alternativeGroupId: 'lenses' }
const line = (description: string, unitPrice: number, more: Partial<QuoteLineItem> = {}): QuoteLineItem => ({
  id: description,
  kind: 'regular',
  description,
  unitPrice,
  quantity: 3,
  unit: 'Tage',
  taxRate: 19,
  ...more,
})

const total = (page: Page) => page.locator('.price b')

test('a customer chooses and accepts on a phone without an account, and the seller sees it', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: seller } = await arrive(browser, baseURL, account)
  const { device } = await account
  const today = new Date().toLocaleDateString('sv', { timeZone: 'Europe/Berlin' })
  const quote: Quote = {
    id: randomUUID(),
    status: 'sent',
    quoteNumber: 'ANG-2026-0009',
    issueDate: today,
    validUntil: today,
    language: 'de',
    agbAttachmentId: 'b'.repeat(64),
    leistungsdatumStart: today,
    customerSnapshot: { name: 'Halligkind Film GmbH', contact: 'Jorid Petersen', postalCode: '25813' },
    lineItems: [
      line('1st AC, A-Cam\nGage je bis 10 Stunden', 480),
      line('Fokus-Kit mit Wagen', 90),
      line('Vintage-Objektive', 210, lenses),
      line('Moderne Objektive\n6 Brennweiten, scharf bis zum Rand', 160, lenses),
      line('Monitor für die Regie', 45, { kind: 'optional' }),
      line('2nd AC', 340, { kind: 'optional', sourceRef: { kind: 'crew', id: 'ac' } }),
      line('Spesen, 2nd AC', 28, { kind: 'optional', sourceRef: { kind: 'perDiem', id: 'ac' } }),
    ],
  }
  await seedState(seller, { ...sampleState(1), customerQuotes: [quote] })
  await device
    .rpc('issue_quote_number', {
      p_document_id: quote.id,
      p_year: 2026,
      p_seal: 'a'.repeat(64),
      p_prefix: 'ANG',
    })
    .throwOnError()
  const pdf = await PDFDocument.create()
  pdf.addPage()
  const token = await publishQuote(device, {
    uid: (await device.auth.getUser()).data.user?.id ?? '',
    quote,
    contentHash: 'a'.repeat(64),
    projectName: 'Sturmtief',
    agbText: 'The day rate is for up to 10 hours.',
    seller: { companyName: 'Mira Vehling', phone: '0431 555 01 42' },
    paper: new Blob([(await pdf.save()) as BlobPart], { type: 'application/pdf' }),
  })
  await seller.goto('/accounting/quotes')
  await expect(seller.getByText('ANG-2026-0009')).toBeVisible()

  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'en-US',
  })
  const customer = await phone.newPage()
  await customer.goto(`${baseURL}q/${token}?lang=de`)
  await expect(customer.getByRole('heading', { name: 'Angebot von Mira Vehling für HF' })).toBeVisible()
  await expectAccessible(customer)
  const code = customer.getByLabel('Postleitzahl der Adresse')
  await code.fill('10115')
  await customer.getByRole('button', { name: 'Angebot öffnen' }).click()
  await expect(customer.getByRole('alert')).toContainText('nicht die Postleitzahl')
  await code.fill('25813')
  await customer.getByRole('button', { name: 'Angebot öffnen' }).click()

  await expect(customer.getByRole('heading', { name: 'Sturmtief' })).toBeVisible()
  await expect(total(customer)).toContainText('2.034,90')
  await expectAccessible(customer)
  await customer.getByRole('button', { name: 'Weiter' }).click()
  await customer.getByRole('radio', { name: /Moderne Objektive/ }).check()
  await expect(total(customer)).toContainText('2.606,10')
  await customer.getByRole('checkbox', { name: /Monitor für die Regie/ }).check()
  await expect(total(customer)).toContainText('2.766,75')
  // Whoever takes somebody takes their meals.
  await customer.getByRole('checkbox', { name: /2nd AC.*Spesen/ }).check()
  await expect(total(customer)).toContainText('4.080,51')
  await customer.getByRole('checkbox', { name: /Ich habe die AGB/ }).check()
  await expectAccessible(customer)
  await customer.getByRole('button', { name: 'Weiter' }).click()
  await expect(customer.getByLabel('Name der Person, die annimmt')).toHaveValue('Jorid Petersen')
  await expectAccessible(customer)
  await customer.getByRole('button', { name: 'Angebot annehmen' }).click()
  await expect(customer.getByText('Das Angebot ist angenommen')).toBeVisible()
  await expectAccessible(customer)
  const signed = await customer.request.get(
    (await customer.getByRole('link', { name: /Angenommenes Angebot/ }).getAttribute('href')) ?? '',
  )
  expect((await PDFDocument.load(await signed.body())).getPageCount()).toBe(2)

  // It arrives while the seller looks at the list.
  const accepted = seller.getByText('Accepted', { exact: true }).filter({ visible: true })
  await expect(accepted.first()).toBeVisible()
})
