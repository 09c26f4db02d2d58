/*
 * Tries the search with misspelled, odd and very long queries, and checks where its results lead.
 * openSearch seeds the records and opens the page; field and results then find the input and the
 * rows for each test. Beyond the matches themselves, the tests cover the way back to a row, the
 * privacy of the query in request headers and a deletion made in a second page.
 */
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, type Request, test } from './support/test'

async function openSearch(page: Page, path = '/search') {
  // The lists named below replace those of the sample state. Several entries can be found through
  // one particular field, such as a note, a serial number or an asset tag, which the table of
  // queries relies on.
  await seedState(page, {
    ...sampleState(6),
    contacts: [
      { id: 'nuri', name: 'Nuri Aydin', type: 'person', role: '1st AC', notes: 'has an ALEXA Mini LF' },
      { id: 'meyer', name: 'Jonas Meyer', type: 'person', role: 'Gaffer' },
    ],
    ownedGear: [
      { id: 'body', label: 'Camera body', serial_number: 'K7-20418', asset_tag: 'KV-0042', quantity: 1 },
    ],
    templates: [{ id: 'clip', name: 'Music clip, two cameras', categories: [] }],
    timesheetProjects: [{ id: 'sheet', name: 'Winterlicht', productionCompany: 'Hallig Film' }],
  })
  await page.goto(path)
}
const field = (page: Page) => page.getByRole('searchbox', { name: 'Projects, gear, people' })
const results = (page: Page) => page.locator('.search-page [data-row-id]')

test('finds ten things that somebody only half remembers, each with a typing error', async ({ page }) => {
  await openSearch(page)
  // Each row holds the query, the name it must find and, in some, the reason shown beside it. In
  // "20481" the last two digits of K7-20418 have changed places, and the reason has to name the
  // serial number as it is really written.
  for (const [query, name, reason] of [
    ['alxa', 'ARRI ALEXA Mini LF'],
    ['Objketiv', 'Signature Prime set, 9 lenses'],
    ['Maier', 'Jonas Meyer'],
    ['nuri adyin', 'Nuri Aydin'],
    ['20481', 'Camera body', 'Serial number: K7-20418'],
    ['kv 0042', 'Camera body', 'Asset tag: KV-0042'],
    ['fjordlis', 'Kaltes Ufer', 'Client: Fjordlys Film'],
    ['nacthfähre', 'Nachtfähre, Folge 3 + 4'],
    ['musik clip', 'Music clip, two cameras'],
    ['winterlciht', 'Winterlicht'],
    ['alexamini', 'ARRI ALEXA Mini LF'],
  ]) {
    await field(page).fill(query ?? '')
    // Takes the first row with that name and not the top row, so the test asks that the record is
    // found and says nothing about its rank.
    const first = results(page).filter({ hasText: name }).first()
    // The second argument names the query in the failure message. Without it, a failure in the
    // loop would not tell which one it was.
    await expect(first, query).toBeVisible()
    if (reason) await expect(first).toContainText(reason)
  }
})

test('narrows what it found, and Back leads to the same row', async ({ page }) => {
  await openSearch(page, '/search?q=alexa')
  await expectAccessible(page)
  await page
    .getByRole('navigation', { name: 'Kind' })
    .getByRole('button', { name: 'Gear in projects' })
    .click()
  await expect(page).toHaveURL(/kind=item/)
  await expect(results(page).filter({ hasText: 'Nuri' })).toHaveCount(0)
  // The arrows lead out of the field and on through the rows. The test then reads which row has
  // the focus and does not assume a position.
  await field(page).press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  const row = await page.evaluate(() => document.activeElement?.getAttribute('data-row-id'))
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/tab=gear-list/)
  await page.goBack()
  // If no row had the focus before, the id is null and this selector finds nothing, so the mistake
  // cannot pass unnoticed.
  await expect(page.locator(`[data-row-id="${row}"]`)).toBeFocused()

  // The word after the hash limits the search to one kind. It has to be taken as a filter and not
  // as text, or "body" would not be the only thing left to match.
  await field(page).fill('#owned body')
  await expect(page.getByRole('button', { name: 'Only: Owned Gear' })).toBeVisible()
  await expect(results(page)).toHaveCount(1)
  await field(page).fill('')
  const last = page.getByRole('button', { name: 'alexa', exact: true })
  await expect(last).toBeVisible()
  await expectAccessible(page)
  await last.click()
  await expect(results(page).first()).toBeVisible()
  // Somebody quick is there before the address has followed the empty field.
  await expect(page).toHaveURL(/q=alexa/)
  await field(page).fill('')
  // dispatchEvent fires without waiting until the button is visible and still, as click() would.
  // That makes the press early enough to meet an address that may still hold the old query.
  await last.dispatchEvent('click')
  await expect(results(page).first()).toBeVisible()
})

test('no request says what somebody searches for', async ({ page }) => {
  await openSearch(page)
  await field(page).fill('nuri')
  // The query has to be in the address first. Only then could it leak through the referrer, and
  // only then does the test prove something.
  await expect(page).toHaveURL(/q=nuri/)
  const asked: Request[] = []
  page.on('request', (request) => asked.push(request))
  await results(page).first().click()
  await expect(page).toHaveURL(/\/contacts/)
  // Asked only now: the headers of a request that comes after this test would never arrive.
  const headers = await Promise.all(asked.map((request) => request.allHeaders()))
  // A request without a referrer counts as an empty text, so the filter below can treat them all
  // alike.
  const referrers = headers.map(({ referer = '' }) => referer)
  // With no request at all, the check after this one would pass without having looked at anything.
  expect(referrers.length).toBeGreaterThan(0)
  expect(referrers.filter((referrer) => referrer.includes('nuri'))).toEqual([])
})

test('answers odd texts in words, and follows what is deleted elsewhere', async ({ page }) => {
  await openSearch(page)
  // "constructor" is a name that every plain object inherits, so a careless lookup of the kind
  // would find something. The last two texts contain no letters to search for.
  for (const odd of ['🎥', 'كاميرا', '#constructor', '""', '-']) {
    await test.step(odd, async () => {
      await field(page).fill(odd)
      await expect(page.getByRole('heading', { name: `Nothing fits “${odd}”` })).toBeVisible()
    })
  }
  // Five characters times 2000 make a query of 10,000, which still has to be answered.
  await field(page).fill('ufer '.repeat(2000))
  await expect(results(page).first()).toContainText('Kaltes Ufer')

  await field(page).fill('winterlicht')
  await expect(results(page)).toHaveCount(1)
  // A page of the same context shares its storage with the first one, so a change there can reach
  // this search without a reload.
  const other = await page.context().newPage()
  await other.goto('/contacts?focus=contact:nuri')
  await field(page).fill('nuri')
  // Makes sure that the person is found before the deletion. Otherwise the empty result at the end
  // could have been there all along.
  await expect(results(page)).toHaveCount(1)
  await other.locator('.panel').getByRole('button', { name: 'More actions' }).click()
  await other.getByRole('menuitem', { name: 'Delete' }).press('Enter')
  await expect(page.getByRole('heading', { name: 'Nothing fits “nuri”' })).toBeVisible()
})
