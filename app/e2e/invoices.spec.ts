import { randomUUID } from 'node:crypto'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// Its paper is made without a network too.
test.use({ serviceWorkers: 'allow' })

const address = { street: 'Speicherweg', houseNumber: '8', zip: '20457', city: 'Hamburg', countryCode: 'DE' }
const impressum = { street: 'Lindenhof 3', postalCode: '24103', city: 'Kiel', countryCode: 'DE' }

/** A freelancer with own gear and a timesheet on the sample project. */
function freelancer() {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  const id = randomUUID()
  const gear = { id: randomUUID(), label: 'Focus kit', quantity: 1, list_price_per_day: 90 }
  const sheet = randomUUID()
  const days = ['2026-02-02', '2026-02-03', '2026-02-04']
  if (project) {
    Object.assign(project, {
      id,
      slug: id,
      rental_start_date: '2026-02-02',
      rental_end_date: '2026-02-06',
      categories: [
        {
          id: 'focus',
          name: 'FIZ',
          items: [
            {
              id: 'kit',
              name: 'Focus kit',
              quantity: 1,
              providerAssignments: [{ id: randomUUID(), type: 'owned_user', ownedGearItemId: gear.id }],
            },
          ],
        },
      ],
    })
  }
  return {
    id,
    state: {
      ...state,
      ownedGear: [gear],
      contacts: [{ id: randomUUID(), name: 'Fjordlys Film GmbH', type: 'company' as const, ...address }],
      preferences: {
        ...state.preferences,
        companyName: 'Mira Vehling',
        impressum,
        financials: { steuernummer: '20/418/07263' },
      },
      timesheetProjects: [
        {
          id: sheet,
          name: 'Kaltes Ufer',
          role: '1st AC',
          linkedProjectId: id,
          rate: { amount: 480, type: 'daily' as const },
          conditions: { mealPenalties: false },
        },
      ],
      timeEntries: days.map((date) => ({
        id: randomUUID(),
        timesheetProjectId: sheet,
        date,
        dayType: 'SHOOT',
        callTime: '08:00',
        wrapTime: '18:00',
      })),
    },
  }
}

/** Also one that asks for a confirmation. */
const dialog = (page: Page) => page.locator('[role$="dialog"]')

test('a project and its timesheet become an invoice without a network, which is numbered, paid, credited and cancelled', async ({
  page,
  context,
  baseURL,
}) => {
  test.slow()
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  const { id, state } = freelancer()
  await seedState(page, state)
  await page.goto(`/project/${id}?tab=budget`)
  // Whoever cancels wanted none.
  await page.getByRole('link', { name: 'New invoice' }).click()
  await dialog(page).getByRole('button', { name: 'Cancel' }).click()
  await expect(page).toHaveURL(/tab=budget/)
  await page.getByRole('link', { name: 'New invoice' }).click()
  await expect(dialog(page).getByRole('checkbox', { name: '1× Focus kit' })).toBeChecked()
  await dialog(page).getByRole('checkbox', { name: 'Timesheet Kaltes Ufer' }).check()
  await expectAccessible(page)
  await dialog(page).getByRole('button', { name: 'Add 4' }).click()
  const total = page.locator('.sales-editor .ui-slate')
  await expect(total).toContainText('2,249.10') // 3 × 480 and 5 × 90, with 19 %
  await expect(page.getByText('Fjordlys Film GmbH').first()).toBeVisible()
  await expectAccessible(page)

  await expect(page.locator('.paper canvas')).toBeVisible()
  await waitForServiceWorker(page)
  const finalize = async () => {
    await page.keyboard.press('Control+Enter')
    await dialog(page).getByRole('button', { name: 'Finalize' }).click()
  }
  await context.setOffline(true)
  await finalize()
  await expect(page.getByText('It gets one by itself as soon as there is a network.')).toBeVisible()
  await context.setOffline(false)
  const number = /RE-\d{4}-0001|\d{4}-0001/
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(number)

  await page.getByRole('button', { name: 'Send' }).click()
  await dialog(page).getByRole('textbox', { name: 'To' }).fill('kasse@fjordlys.example')
  await dialog(page).getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.locator('.sales-editor > .head')).toContainText('Sent')
  const pay = async (amount: string, action: string) => {
    await page.getByRole('button', { name: 'Mark as paid' }).click()
    await dialog(page).getByLabel('Amount').click()
    await page.keyboard.type(amount, { delay: 70 }) // in place of the sum that stands there
    await dialog(page).getByRole('button', { name: action }).click()
  }
  await pay('1,000', 'Note part payment')
  await expect(total).toContainText('Open1,249.10')
  await pay('1,249.10', 'Mark as paid')
  await expect(page.locator('.sales-editor > .head')).toContainText('Paid')

  const choose = async (action: string) => {
    await page.getByRole('button', { name: 'More', exact: true }).click()
    await page.getByRole('menuitem', { name: action }).click()
  }
  const invoice = page.url()
  await choose('Credit a part')
  await dialog(page)
    .getByRole('checkbox', { name: /Focus kit/ })
    .check()
  await dialog(page).getByLabel('How much of Focus kit').fill('1')
  await expect(dialog(page)).toContainText('−90.00 € net')
  await dialog(page).getByLabel('Net sum of Focus kit').click()
  await page.keyboard.type('60', { delay: 70 }) // in place of the 90 that stand there
  await dialog(page).getByRole('button', { name: 'Write credit note' }).click()
  await expect(total).toContainText('−71.40') // 60 with 19 %
  await finalize()
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(/RK-\d{4}-0001/)

  // What was credited in part can't be taken back as a whole; its copy can.
  await page.goto(invoice)
  await choose('Cancel invoice')
  await dialog(page).getByRole('button', { name: 'Cancel invoice' }).click()
  await expect(dialog(page)).toContainText('credit the rest instead')
  await dialog(page).getByRole('button', { name: 'Keep it' }).click()
  await choose('Duplicate')
  await dialog(page).getByRole('button', { name: 'Duplicate' }).click()
  await expect(page.getByLabel('Service from')).toHaveValue('')
  await page.getByLabel('Service from').fill('2026-02-02')
  await finalize()
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(/\d{4}-0002/)
  await choose('Cancel invoice')
  await dialog(page).getByRole('button', { name: 'Cancel invoice' }).click()
  await expect(page.locator('.sales-editor > .head')).toContainText('Canceled')
  await page.getByRole('link', { name: /\d{4}-0003/ }).click()
  await expect(total).toContainText('−2,249.10')
})

test('a customer who is typed where sources are searched gets the empty invoice', async ({ page }) => {
  await seedState(page, freelancer().state)
  const customerFor = async (text: string, begin: string) => {
    await page.goto('/accounting/invoices')
    await page.getByRole('button', { name: 'New invoice' }).first().click()
    await dialog(page).getByRole('searchbox').fill(text)
    await dialog(page).getByRole('button', { name: begin }).click()
    return page.getByLabel('Name or company')
  }
  const customer = await customerFor('Nordlicht Werbung', 'New invoice for “Nordlicht Werbung”')
  await expect(customer).toHaveValue('Nordlicht Werbung')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('Street and number')).toBeFocused()
  const name = await customerFor('Kaltes', 'Begin with nothing') // a search for the project
  await expect(name).toBeFocused()
  await page.keyboard.type('Fjord')
  await expect(name).toHaveValue('Fjord')
})

test('a line that was typed and never added stands on the invoice that is finalized', async ({ page }) => {
  const draft = {
    id: 'd',
    status: 'draft',
    currency: 'EUR',
    customerSnapshot: { name: 'Nordlicht' },
  } as const
  await seedState(page, { ...freelancer().state, invoices: [draft] })
  await page.goto('/accounting/invoices/d')
  await page.getByLabel('Type a line').click()
  await page.keyboard.type('Crane')
  await page.getByRole('button', { name: 'Finalize' }).first().click()
  await expect(dialog(page)).toBeVisible() // The line has moved no button away from the press.
  await page.keyboard.press('Escape')
  await expect(page.locator('.sales-lines')).toContainText('Crane')
  await page.getByLabel('Type a line').click()
  await page.keyboard.type('Dolly')
  await page.keyboard.press('Control+Enter')
  await expect(dialog(page)).toBeVisible()
  await expect(page.locator('.sales-lines')).toContainText('Dolly')
})

test('whoever gives up a new invoice in its first dialog comes back to the project, and no draft stays', async ({
  page,
}) => {
  await seedState(page, sampleState(1))
  const budget = '/project/kaltes-ufer?tab=budget'
  await page.goto(budget)
  for (const giveUp of [
    () => page.getByRole('button', { name: 'Cancel' }).click(),
    () => page.goBack(), // as a phone's gesture does
  ]) {
    await page.getByRole('link', { name: 'New invoice' }).click()
    await page.getByRole('dialog', { name: 'Add from a source' }).waitFor()
    await giveUp()
    await expect(page).toHaveURL(budget)
  }
  await page.goto('/accounting/invoices')
  await expect(page.getByText('No invoice yet')).toBeVisible()
})
