/*
 * Two browser tests for quotes. The long one seeds a project, turns it into a quote, mails it,
 * accepts it in a second browser context and then makes the papers that follow from it. The steps
 * build on each other: the mail yields the customer's link, the acceptance yields the signed PDF,
 * and order confirmation, delivery note and invoice take over what was chosen. The sum 1,958.20 is
 * looked for in the papers with prices, in the invoice editor and in the project's budget. The
 * short test opens a seeded quote without a number and without an account.
 */
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const impressum = { street: 'Lindenhof 3', postalCode: '24103', city: 'Kiel', countryCode: 'DE' }
const to = 'jorid@example.org'

interface Mail {
  to: string
  text: string
  files?: unknown[]
}

test('a project becomes a quote, goes out by mail, is accepted on a phone and billed to the cent', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people
  test.slow() // two people
  const origin = new URL(baseURL ?? '').origin
  const { page } = await arrive(browser, baseURL, createAccount(origin))
  const state = sampleState(1)
  const [project] = state.projects ?? []
  if (!project) throw new Error('The sample has no project')
  // Empty categories and gear leave the crew as the source of lines. 2 to 4 March counts both
  // ends, so one assistant at 480 makes 3 × 480 = 1,440.
  Object.assign(project, {
    client: 'Halligkind Film',
    shootSchedule: { shootingPeriods: [{ id: 's', start: '2027-03-02', end: '2027-03-04' }] },
    crew: [{ id: 'ac', role: '1st AC', dayRate: 480 }],
    categories: [],
    temporaryGear: [],
  })
  const preferences = {
    companyName: 'Mira Vehling',
    impressum,
    financials: { steuernummer: '20/418/07263' },
  }
  // The sample's own preferences are spread first, so the company data above wins where both have
  // a key.
  await seedState(page, { ...state, preferences: { ...state.preferences, ...preferences } })

  await page.goto(`/accounting/quotes/new?from=project:${project.id}`)
  await expect(page.getByRole('button', { name: /1st AC/ })).toBeVisible()
  // The choices exclude each other and the option comes on top, so 210 must drop out of the sum
  // once 160 is picked.
  for (const [kind, name, price] of [
    ['Choice', 'Vintage lenses', '210'],
    ['Choice', 'Modern lenses', '160'],
    ['Option', 'Monitor', '45.55'],
  ] as const) {
    await page.getByRole('button', { name: kind, exact: true }).click()
    // Types into whatever has the focus, so a press on the kind must have put the cursor into the
    // new line's name.
    await page.keyboard.type(name)
    await page.getByLabel(/^Net price/).fill(price)
    await page.keyboard.press('Enter')
  }
  await page.getByRole('button', { name: 'Change', exact: true }).click()
  // This is the code that the customer has to enter later to open the quote; both places must keep
  // the same number.
  await page.getByLabel('Postal code').fill('25813')
  await page.getByLabel('Email').fill(to)
  await page.getByRole('button', { name: 'Done' }).click()
  await expectAccessible(page)

  await page.getByRole('button', { name: 'Send', exact: true }).click()
  const address = page.getByLabel('To', { exact: true })
  // An empty recipient must keep the dialog open and explain itself at the field, before the real
  // address goes in.
  await address.fill('')
  await page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true }).click()
  await expect(address).toHaveAccessibleDescription('Enter who gets the mail.')
  await address.fill(to)
  await page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByRole('heading', { name: /^ANG-\d{4}-0001/ })).toBeVisible({ timeout: 30_000 })
  await expectAccessible(page)
  // Asks the server from the test process, not from the page. Until the mail is there it answers
  // undefined, which fails the match below and makes the poll ask again.
  const readMail = async () => {
    const mails = (await (await fetch(`${origin}/api/mails`)).json()) as Mail[]
    return mails.find((mail) => mail.to === to)
  }
  // An array in toMatchObject must have the same length, so a second attachment would fail as
  // well.
  await expect.poll(readMail, { timeout: 30_000 }).toMatchObject({ files: [{ type: 'application/pdf' }] })
  const link = /http\S+\/q\/\S+/.exec((await readMail())?.text ?? '')?.[0] ?? ''

  // A new context shares no cookies or storage with the first one, so the customer comes without
  // Mira's account.
  const phone = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const customer = await phone.newPage()
  await customer.goto(link)
  await customer.getByLabel('Postleitzahl der Adresse').fill('25813')
  await customer.getByRole('button', { name: 'Angebot öffnen' }).click()
  await customer.getByRole('button', { name: 'Weiter' }).click()
  await customer.getByRole('radio', { name: /Modern lenses/ }).check()
  await customer.getByRole('checkbox', { name: /Monitor/ }).check()
  await customer.getByRole('button', { name: 'Weiter' }).click()
  await customer.getByLabel('Name der Person, die annimmt').fill('Jorid Petersen')
  await customer.getByRole('button', { name: 'Angebot annehmen' }).click()
  await expect(customer.getByText('Das Angebot ist angenommen')).toBeVisible()

  // Each paper says what was ordered: 3 × 480 + 160 + 45.55 = 1,645.55, with 19 % 1,958.20.
  const read = async (button: string) => {
    // The wait starts before the click, or a quick download could pass unnoticed.
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: button }).first().click()
    const file = await download
    await expect(page.getByText('Export complete')).toHaveCount(1)
    return readPdf(file)
  }
  const ordered = ['1st AC', 'Modern lenses', 'Monitor']
  const quoteAddress = page.url()
  // Takes what follows the acceptance mark. The offer in front of it still lists both lens sets,
  // so searching the whole paper would find "Vintage" there. Without the mark this is undefined
  // and the checks fail.
  const signed = (await read('Signed PDF')).split('Angebot angenommen')[1]
  for (const text of [...ordered, '1.958,20']) expect(signed).toContain(text)
  expect(signed).not.toContain('Vintage')
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Confirm order' }).click()
  await expect(page.getByRole('heading', { name: /^Order Confirmation/ })).toBeVisible()
  const confirmation = await read('Export PDF')
  for (const text of [...ordered, '1.958,20']) expect(confirmation).toContain(text)
  expect(confirmation).not.toContain('Vintage')
  await page.goto(quoteAddress)
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Create delivery note' }).click()
  await expect(page.getByRole('button', { name: 'Finalize' })).toBeVisible()
  const deliveryNote = await read('Export PDF')
  // Skips the first entry, "1st AC", and leaves the lenses and the monitor.
  for (const text of ordered.slice(1)) expect(deliveryNote).toContain(text)
  // Nobody signs for people.
  for (const text of ['1st AC', 'Vintage']) expect(deliveryNote).not.toContain(text)
  await page.goto(quoteAddress)
  await page.getByRole('button', { name: 'Create invoice' }).click()
  await expect(page).toHaveURL(/\/accounting\/invoices\//)
  await expect(page.getByRole('button', { name: 'Finalize' })).toBeVisible() // The quote stays until the invoice has loaded.
  // The editor writes the sum in English form here, while the papers have 1.958,20.
  await expect(page.locator('.sales-editor .ui-slate')).toContainText('1,958.20')
  const invoice = await read('Export PDF')
  for (const text of [...ordered, '1.958,20']) expect(invoice).toContain(text)
  await page.goto(`/project/${project.id}?tab=budget`)
  await expect(page.getByRole('listitem').filter({ hasText: 'ANG-' })).toContainText('1,958.20')
})

test('a quote that waits for its number asks whoever is signed out to sign in', async ({ page }) => {
  // Pending and without a number: the state in which the page has to ask for an account.
  const customerQuotes = [{ id: 'waiting', status: 'pending' as const, lineItems: [] }]
  await seedState(page, { ...sampleState(1), customerQuotes })
  await page.goto('/accounting/quotes/waiting')
  await page.getByRole('main').getByRole('button', { name: 'Sign in' }).click()
  // The address to return to must name this quote, so that signing in leads back to it.
  await expect(page).toHaveURL(/\/signin\?from=.*waiting/)
})
