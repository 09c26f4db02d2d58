import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

async function openWith(page: Page, path: string) {
  const state = sampleState(6)
  const [first, second] = state.projects ?? []
  if (first && second) Object.assign(second, { name: 'München bei Nacht', slug: 'muenchen' })
  await seedState(page, state)
  await page.goto(path)
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
}

const switcher = (page: Page) => page.getByRole('dialog', { name: 'Search' })
const section = (page: Page, name: string) => switcher(page).getByRole('group', { name }).getByRole('option')

/** Also right after the page came: its dialog opens as soon as it is there. */
async function openByKey(page: Page) {
  await page.keyboard.press('Control+k')
  await expect(switcher(page).getByRole('combobox')).toBeFocused()
}

test('by keyboard alone one finds a project, an item, a device and a page, however they are spelled', async ({
  page,
}) => {
  await openWith(page, '/calendar')
  await openByKey(page)
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await expect(switcher(page)).toHaveCount(0)
  await expect(page).toHaveURL(/\/calendar$/)

  await openByKey(page)
  await page.keyboard.type('munchen')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/(p|project)\//)
  await expect(page.getByRole('heading', { name: 'München bei Nacht' })).toBeVisible()

  await openByKey(page)
  await page.keyboard.type('Akku')
  await expect(section(page, 'Gear in projects').first()).toContainText('Camera Batteries')
  await expect(section(page, 'Device Library').first()).toContainText('Batteries')

  await switcher(page).getByRole('combobox').fill('alxa')
  await expect(switcher(page)).toContainText(/Did you mean ALEXA\?/i)
  await expect(section(page, 'Device Library').first()).toContainText('ALEXA')
  await page.keyboard.press('Tab')
  await expect(switcher(page).getByRole('combobox')).toHaveValue(/^alexa$/i)
  const item = section(page, 'Gear in projects').filter({ hasText: 'Kaltes Ufer' }).first()
  await expect(item).toContainText('ALEXA Mini LF')
  await expectAccessible(page)
  await item.click()
  await expect(page).toHaveURL(/kaltes-ufer\?tab=gear-list/)
  await expect(page.locator('.gear-list').getByText('ARRI ALEXA Mini LF').first()).toBeVisible()

  await openByKey(page)
  await page.keyboard.type('calender')
  await expect(switcher(page)).toContainText('Did you mean Calendar?')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/(\/|=)calendar$/)
})

test('a whole question finds what it is about, and nothing that merely resembles its small words', async ({
  page,
}) => {
  await openWith(page, '/')
  await openByKey(page)
  await page.keyboard.type('Where is my calendar?')
  await expect(section(page, 'Pages and commands')).toHaveText(['Calendar'])
  await expect(section(page, 'Device Library')).toHaveCount(0)
})

test('the whole name of a device leads to the library, also before that has loaded', async ({ page }) => {
  await openWith(page, '/calendar')
  await openByKey(page)
  await page.keyboard.type('alexa mini lf')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/device-library\/cameras-arri-alexa-mini-lf$/)
})

test('a project is archived from the search only after a question', async ({ page }) => {
  await openWith(page, '/project/kaltes-ufer')
  await openByKey(page)
  await switcher(page).getByRole('option', { name: 'Archive this project' }).click()
  const question = page.getByRole('alertdialog', { name: 'Archive Kaltes Ufer?' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('heading', { name: 'Kaltes Ufer' })).toBeVisible()

  await page.goto('/?action=archive&projectId=kaltes-ufer')
  await question.getByRole('button', { name: 'Archive' }).click()
  await expect(page).toHaveURL(/\/$/)
  await expect(page.locator('.project-card h2').filter({ hasText: 'Kaltes Ufer' })).toHaveCount(0)
})

test('a result also opens where its page is open already', async ({ page }) => {
  await seedState(page, {
    ...sampleState(1),
    calendarEvents: [{ id: 'recce', title: 'Harbour recce', start: '2027-03-04', end: '2027-03-04' }],
    templates: ['Music clip', 'Documentary'].map((name) => ({ id: name, name, categories: [] })),
  })
  await page.goto('/calendar')
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
  await openByKey(page)
  await page.keyboard.type('harbour')
  await section(page, 'Also found').filter({ hasText: 'Harbour recce' }).click()
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Harbour recce')
  await page.keyboard.press('Escape')

  await page.goto('/templates')
  await expect(page.getByRole('heading', { name: 'Music clip' })).toBeVisible()
  await openByKey(page)
  await page.keyboard.type('documentary')
  await section(page, 'Also found')
    .filter({ hasText: /^Documentary/ })
    .click()
  await expect(page.getByRole('heading', { name: 'Music clip' })).toHaveCount(0)
  await expect(page.getByRole('heading', { name: 'Documentary' })).toBeVisible()
})

test('own gear stands there once, however much it has been through', async ({ page }) => {
  const events = ['rental', 'maintenance'].map((event_type) => ({
    id: event_type,
    event_type,
    owned_gear_id: 'owned-1',
    start_date: '2027-01-05',
    notes: event_type === 'rental' ? 'Lent to Kranich' : '',
  }))
  const state = sampleState(1)
  const ownedGear = state.ownedGear?.map((item) => ({ ...item, asset_tag: `KV-${item.id}` }))
  await seedState(page, { ...state, ownedGear, timelineEvents: events })
  await page.goto('/calendar')
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
  await openByKey(page)
  await page.keyboard.type('teradek bolt 6')
  await expect(section(page, 'Owned Gear')).toHaveCount(1)
  await expect(section(page, 'Search')).toHaveText(/All results/)
  await expect(section(page, 'Also found')).toHaveCount(0)
  await switcher(page).getByRole('combobox').fill('kv-owned-1')
  await expect(section(page, 'Owned Gear')).toHaveText(/Teradek/)
  await expect(section(page, 'Search')).toHaveText(/All results/)
  await expect(section(page, 'Also found')).toHaveCount(0)
  await switcher(page).getByRole('combobox').fill('lent to kranich')
  await expect(section(page, 'Also found')).toContainText('Teradek')
})

test('somebody who is found by name and city stands there without gear that merely sounds alike', async ({
  page,
}) => {
  await seedState(page, { ...sampleState(1), contacts: [{ id: 'piet', name: 'Piet Maas', city: 'Hamburg' }] })
  await page.goto('/calendar')
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
  await openByKey(page)
  await page.keyboard.type('piet hamburg')
  await expect(section(page, 'Search')).toHaveText(/All results/)
  await expect(section(page, 'Contacts')).toHaveText(/Piet Maas/)
  await expect(section(page, 'Device Library')).toHaveCount(0)
})
