/*
 * Checks that two companies in one account keep separate invoices, number series and papers. The
 * first test adds the second company by hand in the settings; the other seeds both and issues
 * invoices in two windows by turns. Both tests need a window to keep the company chosen in it
 * while another window of the same browser context shows the other one. In the second test the
 * order counts: sign in, read the user's id, seed, and then open the app.
 */
import { randomUUID } from 'node:crypto'
import { defaultCompanyIdOf } from '../src/data/companies/membership'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/**
 * One piece at 100 with 19 % tax makes 100 + 19 = 119, the total of the seeded invoice that uses
 * this line.
 */
const line = { id: 'l', description: 'Camera assistant', quantity: 1, unitPrice: 100, taxRate: 19 }

test('two businesses keep their books apart, in two windows too', async ({ page, context }) => {
  // The old invoice names no company. It has to turn up later under Vehling Kamera, the business
  // that was there first, and not under the one added afterwards.
  await seedState(page, {
    invoices: [
      {
        id: 'old',
        status: 'sent',
        invoiceNumber: 'RE-2026-0001',
        invoiceDate: '2026-02-19',
        total: 119,
        customerSnapshot: { name: 'Fjordlys Film' },
        lineItems: [line],
      },
    ],
  })
  await page.goto('/settings/accounting/issuer')
  await page.getByLabel('Name of the business').fill('Vehling Kamera')
  await page.getByLabel('Street and number').fill('Lindenhof 3')
  await page.getByLabel('Postal code').fill('24103')
  await page.getByLabel('City').fill('Kiel')
  await expect(page.getByText('Before your first invoice: tax number or VAT ID.')).toBeVisible()
  await page.getByLabel('Tax number').fill('20/418/07263')
  await expect(page.getByText(/^At the foot of your papers: Vehling Kamera · Lindenhof 3/)).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('link', { name: 'Multiple companies' }).click()
  await page.getByText('Keep several companies').click()
  await page.getByRole('button', { name: 'Add company' }).click()
  await page.getByLabel('Name', { exact: true }).fill('Nord Verleih')
  await page.keyboard.press('Enter')
  // Both companies would begin their invoice numbers alike, so the form says so until a prefix
  // such as NV is entered.
  await expect(page.getByText('Vehling Kamera begins its numbers in the same way.')).toBeVisible()
  await page.getByLabel('Invoice numbers begin with').fill('NV')
  await page.keyboard.press('Enter')

  // Its books are open now, and empty.
  await page.getByRole('link', { name: 'Accounting', exact: true }).first().click()
  await expect(page.getByRole('combobox', { name: 'Whose books?' })).toHaveText('Nord Verleih')
  await page.getByRole('link', { name: /^Invoices/ }).click()
  await expect(page.getByRole('button', { name: 'Company: Nord Verleih' })).toBeVisible()
  await expect(page.getByText('No invoice yet')).toBeVisible()
  await page.getByRole('button', { name: 'New invoice' }).first().click()
  // The lookahead refuses the address /invoices/new and waits for one that ends in the id of the
  // draft. The second window is opened after that, so the draft exists when its list is read.
  await expect(page).toHaveURL(/invoices\/(?!new)[\w-]+$/)

  const other = await context.newPage()
  await other.goto('/accounting/invoices')
  // A new window begins with the company chosen last, so it lists the one draft of Nord Verleih,
  // which has no number yet.
  await expect(other.getByText('No number')).toHaveCount(1)
  await other.getByRole('button', { name: 'Company: Nord Verleih' }).click()
  await other.getByRole('menuitemcheckbox', { name: 'Vehling Kamera' }).click()
  await expect(other.getByRole('row', { name: /Fjordlys Film/ })).toBeVisible()
  // The row of the other company is awaited first. Otherwise a list that is still loading would
  // satisfy a count of zero.
  await expect(other.getByText('No number')).toHaveCount(0)
  await expectAccessible(other)

  // The first window goes on with the books that it had.
  await page.goto('/accounting/invoices')
  // The goto loads the app afresh, so the choice has to outlast a page load in this window,
  // although the other window has meanwhile switched to Vehling Kamera.
  await expect(page.getByRole('button', { name: 'Company: Nord Verleih' })).toBeVisible()
  await expect(page.getByText('No number')).toHaveCount(1)
  await page.goto('/settings/accounting/numbering')
  // The draft has used up no number, so the next one is still the first of its series, for example
  // NV-2026-0001.
  await expect(page.getByText(/^NV-\d{4}-0001$/)).toBeVisible()
})

const street = { postalCode: '24103', city: 'Kiel', countryCode: 'DE' }
const nord = {
  id: randomUUID(),
  name: 'Nord Verleih',
  currency: 'EUR',
  impressum: { ...street, street: 'Hafenstraße 9' },
  taxIdentity: { steuernummer: '20/555/00001' },
  numbering: { invoice: { prefix: 'NV' } },
}
/**
 * Has no id here, because the id of the default company is worked out from the user's id, which is
 * known after signing in.
 */
const vehling = {
  name: 'Vehling Kamera',
  currency: 'EUR',
  impressum: { ...street, street: 'Lindenhof 3' },
  taxIdentity: { steuernummer: '20/418/07263' },
}

/**
 * Without a companyId a draft counts for the default company. Of the three seeded below, Alster
 * and Elbe thus go to Vehling Kamera, and Bille goes to Nord Verleih.
 */
const draft = (customer: string, companyId?: string) => ({
  id: randomUUID(),
  status: 'draft' as const,
  currency: 'EUR',
  taxTreatment: 'standard' as const,
  companyId,
  invoiceDate: '2026-02-03',
  leistungsdatumStart: '2026-02-02',
  leistungsdatumEnd: '2026-02-02',
  customerSnapshot: {
    name: customer,
    customerType: 'business' as const,
    customerLanguage: 'de' as const,
    street: 'Speicherweg 8',
    postalCode: '20457',
    city: 'Hamburg',
    countryCode: 'DE',
  },
  lineItems: [
    { id: randomUUID(), position: 1, description: 'Rental', quantity: 1, unitPrice: 100, taxRate: 19 },
  ],
})

test('each business counts its own invoices and signs its own papers', async ({ page, context, baseURL }) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  // Files are downloads then.
  await context.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  // The manifest has the same origin as the app, so the session in localStorage can be read there
  // before the app starts and before the data is seeded.
  await page.goto('/manifest.webmanifest')
  const uid: string = await page.evaluate(
    () => JSON.parse(localStorage.getItem('kelvora-session') ?? '').user.id,
  )
  await seedState(page, {
    companies: [{ ...vehling, id: defaultCompanyIdOf(uid) }, nord],
    invoices: [draft('Alster Film'), draft('Bille Film', nord.id), draft('Elbe Film')],
  })
  const open = async (window: Page, company: string) => {
    await window.goto('/accounting/invoices')
    // Matches whichever company the window shows at the moment, so the helper works from either
    // one.
    await window.getByRole('button', { name: /^Company: / }).click()
    await window.getByRole('menuitemcheckbox', { name: company }).click()
  }
  const issue = async (window: Page, customer: string) => {
    await window.goto('/accounting/invoices')
    await window.getByRole('row', { name: new RegExp(customer) }).click()
    await window.getByRole('link', { name: 'Open', exact: true }).click()
    await window.getByRole('button', { name: 'Finalize' }).click()
    // Finalizing is asked for twice, on the page and in the dialog. The selector fits the roles
    // dialog and alertdialog alike, and keeps the second click off the button behind it.
    await window.locator('[role$="dialog"]').getByRole('button', { name: 'Finalize' }).click()
    // Hands back the locator and not its text, so that the caller's expectation can wait until the
    // number stands in the heading.
    return window.getByRole('heading', { level: 1 })
  }
  const other = await context.newPage()
  await open(page, 'Vehling Kamera')
  await open(other, 'Nord Verleih')
  await expect(other.getByRole('row', { name: /Film/ })).toHaveCount(1)
  // The turns are mixed on purpose: Alster gets 0001, Bille NV 0001, Elbe 0002. With one counter
  // for both companies Bille would get 0002 and Elbe 0003.
  await expect(await issue(page, 'Alster')).toHaveText(/^\d{4}-0001/)
  await expect(await issue(other, 'Bille')).toHaveText(/^NV-\d{4}-0001/)
  await expect(await issue(page, 'Elbe')).toHaveText(/^\d{4}-0002/)

  const paperOf = async (window: Page) => {
    // The wait begins before the click, since a download that started earlier than the wait would
    // be missed.
    const download = window.waitForEvent('download')
    await window.getByRole('button', { name: 'Export PDF' }).click()
    return readPdf(await download)
  }
  const first = await paperOf(page)
  const second = await paperOf(other)
  // The pattern [\s\S]* also runs across line breaks, so name and tax number may stand lines
  // apart, but the name has to come first.
  expect(first).toMatch(/Vehling Kamera[\s\S]*20\/418\/07263/)
  expect(first).not.toContain('Nord')
  expect(second).toMatch(/Nord Verleih[\s\S]*20\/555\/00001/)
  expect(second).not.toContain('Vehling')
})
