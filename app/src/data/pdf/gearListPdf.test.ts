/*
 * Checks the gear list from end to end: most tests build a small project, make a real PDF and read
 * its text back, page by page. The regular expressions therefore test the order of things on paper
 * as well as their presence, with loose whitespace between the pieces. Page counts and text
 * positions cover the layout. The last three tests call the row helpers directly, where the exact
 * objects matter more than the print.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import { computeDiff } from '@/data/projects'
import type { Category, GearItem, Project } from '@/types'
import { gearListProject, rentalHouses } from '../../../test/gearListProject'
import { printedTexts, textOfPdf } from '../../../test/pdfText'
import { stubPdfWorker } from '../../../test/pdfWorker'
import { generatePdfBlob } from '.'
import { cameraBadges } from './gearList/itemRow'
import { arrangeRows, groupGearSets } from './gearRowTransforms'
import type { PdfExportOptions } from './snapshotTypes'

/**
 * Answers with the fallback text that the caller passes, so the expectations below are those
 * English fallbacks. A key without a fallback comes out empty.
 */
const translate = (_key: string, text = '') => text
/**
 * The options are spread last, so a test that passes providerNames replaces that whole object,
 * rental houses included.
 */
const pdfOf = (project: Project, options: PdfExportOptions = {}) =>
  generatePdfBlob(project, 'en', translate, undefined, { providerNames: { rentalHouses }, ...options })
const textOf = async (...args: Parameters<typeof pdfOf>) => textOfPdf(await pdfOf(...args))
/**
 * The id doubles as the name, which is why item('Clamp') is found as "Clamp" in the text.
 */
const item = (id: string, fields: Partial<GearItem> = {}): GearItem => ({
  id,
  name: id,
  quantity: 1,
  ...fields,
})
const category = (id: string, items: GearItem[]): Category => ({ id, name: id, items })
const listOf = (...categories: Category[]): Project => ({ id: 'p', name: 'P', categories, temporaryGear: [] })

describe('the gear list on paper', () => {
  // Has to be in place before a test asks for a PDF. The tests behind this block make none and do
  // without it.
  beforeEach(stubPdfWorker)

  it('shows the project, its cameras, every row with its provider, and the dated gear', async () => {
    const pages = await textOf(gearListProject())
    expect(pages).toHaveLength(2)
    const [first = '', second = ''] = pages
    for (const text of [
      'Nordlicht',
      'Version 4',
      '13 shooting days',
      'Tom Areck, 1st AC',
      'Cam C',
      'Page 1 of 2',
    ])
      expect(first).toContain(text)
    // One merged row is read from left to right: quantity, both camera badges, name with details,
    // then provider.
    expect(first).toMatch(/2x\s*A\s*B\s*Camera body S35, PL mount - with top handle.*\s*Nordring Rental/)
    expect(second).toContain('Car rig (12 March 2026 – 14 March 2026)')
  })

  it('tells a camera on the left from one on the right by more than their letters', async () => {
    // Letters go by position here. "Cam A", "D Cam" and "Tower E" already hold theirs, so it shows
    // once; "Pit L" is second and "Pit R" third, so they keep L and R and get B and C as well.
    const labels = ['Cam A', 'Pit L', 'Pit R', 'D Cam', 'Tower E']
    const cameraPackages = labels.map((label) => ({ id: label, label, camera: 'Body' }))
    const [text] = await textOf({ ...listOf(), settings: { cameraPackages } })
    expect(text).toMatch(/Cam\sA\s.*Pit L\sB\s.*Pit R\sC\s.*Cam\sD\s.*Tower\sE\s/s)
  })

  it('names somebody whom the rental house can ring, as far as anybody knows a number', async () => {
    // Tom has no number of his own, only a link to the address book, while Ida has one but is no
    // camera assistant.
    const crew = [
      { id: '1', name: 'Tom Areck', role: '1st AC', contactId: 'tom' },
      { id: '2', name: 'Ida Berg', role: 'DoP', phone: '030 11' },
    ]
    // Tom's entry was merged into another, so 030 22 shows that the merge was followed; 030 00
    // would be the outdated number. The production contact likewise leads to the office through
    // the link below.
    const contacts = addressBookOf(
      [
        { id: 'tom', name: 'Tom Areck', phone: '030 00', merged: true, mergedInto: 'thomas' },
        { id: 'thomas', name: 'Tom Areck', phone: '030 22' },
        { id: 'office', name: 'Hallig Film', phone: '030 33' },
      ],
      [{ id: 'hallig', from_contact_id: 'hallig', to_contact_id: 'office' }],
    )
    const list = { ...listOf(category('Grip', [item('Clamp')])), productionContactId: 'hallig' }
    const first = async (project: Project, known: typeof contacts) =>
      (await textOf(project, { providerNames: { contacts: known } }))[0]
    // Each step takes one source away: first the address book is known, then it is empty and Ida
    // has to do, and at last there is no crew and the production contact steps in.
    expect(await first({ ...list, crew }, contacts)).toMatch(/Tom Areck.*030 22/s)
    expect(await first({ ...list, crew }, addressBookOf([]))).toMatch(/Ida Berg.*030 11/s)
    expect(await first(list, contacts)).toMatch(/Hallig Film.*030 33/s)
  })

  it('stands below its providers, with whom to ring, each with its own rows', async () => {
    const clamps = category('Grip', [item('Clamp', { quantity: 2 })])
    const contact = { kind: 'Rental', name: 'Nordring', lines: ['Ida Berg', '030 11'] }
    // The second group has neither a contact nor permanent categories, so its dated gear must
    // print right below its bare name.
    const groups = [
      { name: 'Nordring', contact, categories: [clamps], temporaryGear: [] },
      { name: 'Halde', categories: [], temporaryGear: [category('Day 3', [item('Crane')])] },
    ]
    const [text] = await textOf(listOf(clamps), { groups })
    expect(text).toMatch(/Nordring\s*Ida Berg · 030 11\s*Grip\s*2x\s*Clamp\s*Halde\s*Day 3\s*1x\s*Crane/)
    // Given as contacts instead of groups, the same card stands above the whole list, with its
    // lines apart rather than joined by a dot.
    const [one] = await textOf(listOf(clamps), { contacts: [contact] })
    expect(one).toMatch(/Nordring\s*Ida Berg\s*030 11.*Grip/s)
  })

  it('names below an item what may come instead, and counts it nowhere', async () => {
    // Only the first zoom has an alternative. The two must stay separate rows of 1x, since a
    // merged 2x would offer the alternative for both.
    const zoom = { name: 'Zoom', alternativeName: 'Prime set', alternativeReason: 'lighter' }
    const [text] = await textOf(listOf(category('Lenses', [item('1', zoom), item('2', { name: 'Zoom' })])))
    expect(text).toMatch(/1x\s*Zoom\s*Alternative: Prime set – lighter\s*1x\s*Zoom/)
  })

  it('says below a row what is wrong with it, also where it stands for several', async () => {
    const list = listOf(category('Power', [item('1', { name: 'Brick' }), item('2', { name: 'Brick' })]))
    // The warning belongs to the second brick, whose row is merged into the first. It has to
    // survive the merge and appear below the 2x.
    const [text] = await textOf(list, { warnings: { 2: 'Does not fit' } })
    expect(text).toMatch(/2x\s*Brick\s*Does not fit/)
  })

  it('writes half a quantity as its language does', async () => {
    const list = listOf(category('Grip', [item('Molton', { quantity: 1.5 })]))
    // Calls generatePdfBlob directly because the helpers above fix the language to English.
    const [text] = await textOfPdf(await generatePdfBlob(list, 'de', translate))
    expect(text).toMatch(/1,5x\s*Molton/)
  })

  it('comes out although a year was mistyped', async () => {
    // The year has six digits, so it is no valid ISO date. What counts is that a document comes
    // out at all.
    const shootingPeriods = [{ start: '122026-03-11', end: '' }]
    const shootSchedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
    const [first] = await textOf({ ...gearListProject(), shootSchedule })
    expect(first).toContain('Nordlicht')
  })

  it.each([41, 100])('keeps all rows of a category of %i', async (count) => {
    // The semicolon closes each number; without it "no. 1" would also be found in "no. 10" and a
    // lost row would go unnoticed.
    const names = Array.from({ length: count }, (_, index) => `Sandbag no. ${index + 1};`)
    const before = category('Lenses', [item('Zoom')])
    const pages = await textOf(
      listOf(
        before,
        category(
          'Grip',
          names.map((name) => item(name)),
        ),
      ),
    )
    const text = pages.join('')
    // Comparing with an empty array makes a failure list the missing rows by name.
    expect(names.filter((name) => !text.includes(name))).toEqual([])
    expect(pages[0]).toContain('Sandbag no. 1;') // and does not leave the first page nearly empty
  })

  it('never ends with an empty page, however full the last one is', async () => {
    // Growing the category row by row moves the end of the list across the foot of a page. Only
    // the categories are replaced, so the text expected on the last page comes from the rest of
    // the project.
    for (let count = 30; count < 38; count++) {
      const rows = Array.from({ length: count }, (_, index) => item(`Clamp ${index}`))
      const pages = await textOf({ ...gearListProject(), categories: [category('Grip', rows)] })
      expect(pages.at(-1)).toContain('Ratchet strap')
    }
  })

  it('moves rows together before one lamp alone fills a page', async () => {
    // 44 clamps in two categories and one lamp in a third make 45 rows, which must share a single
    // page.
    const rows = Array.from({ length: 44 }, (_, index) => item(`Clamp ${index}`))
    const grip = [category('Grip', rows.slice(20)), category('Rig', rows.slice(0, 20))]
    expect(await textOf(listOf(...grip, category('Lights', [item('Lamp')])))).toHaveLength(1)
  })

  it('keeps long words on the page, and begins names at one line in all categories', async () => {
    // A word of more than a hundred letters without a space stands in for the project name and an
    // item name, next to a long provider, a long email address and a three-digit quantity.
    const word = 'Kamerastabilisierungssystemaufhängung'.repeat(3)
    const house = { id: 'p', type: 'rental', _sourceLabel: 'Verleih und Service für Film und Fernsehen' }
    const list = listOf(
      category('Grip', [item(word, { quantity: 100, providerAssignments: [house] }), item('Clamp 1')]),
    )
    const dates = { startDate: '2026-03-12', endDate: '2026-03-14', packageCardId: 'd' }
    list.temporaryGear = [
      { ...category('Camera Batteries', [item('Clamp 2')]), ...dates, packageCardLabel: 'Drone' },
    ]
    list.name = word
    list.crew = [{ id: 'c', name: 'Ada', email: 'first.assistant@a-long-production-name.example' }]
    const texts = (await printedTexts(await pdfOf(list))).flat()
    // Filtering for offenders shows in a failure which texts ran too far right.
    expect(texts.filter(({ right }) => right > 556)).toEqual([])
    const [first, second] = texts.filter(({ text }) => text.startsWith('Clamp'))
    // One clamp stands below a 100x row and the other in a dated category, yet both names must
    // start at the same distance from the left.
    expect(second?.left).toBeCloseTo(first?.left ?? 0)
    // The label has to come out as one piece of text, in capitals, so a label broken over two
    // lines fails.
    expect(texts.map(({ text }) => text.trim())).toContain('DRONE')
  })

  it('marks what changed since the last version', async () => {
    // One row is changed, one removed and one added, which gives each kind a count of exactly one
    // in the legend.
    const before = listOf(category('Power', [item('Battery', { quantity: 12 }), item('Charger')]))
    const after = listOf(category('Power', [item('Battery', { quantity: 16 }), item('Cable')]))
    const diff = computeDiff(before, after)
    const [text] = await textOf(after, { diff, baselineVersion: 3 })
    expect(text).toContain('Qty: 12 → 16')
    expect(text).toContain('Charger')
    expect(text).toContain('Cable (NEW)') // not every printer has colours
    expect(text).toMatch(/Changes since v3:\s*■ \+1 Added\s*■ ~1 Modified\s*■ -1 Removed/)
  })

  it('says which house had a row before, and prices only where they are wanted', async () => {
    // Only the house and its rate differ between the two lists, so the dolly itself is the same
    // row in both.
    const listFrom = (house: string, customRate: number) => {
      const providerAssignments = [{ id: house, type: 'rental', rentalHouseIds: [house], customRate }]
      return listOf(category('Grip', [item('Dolly', { providerAssignments })]))
    }
    const houses = [
      { id: 'k', name: 'Kranich' },
      { id: 'h', name: 'Halde' },
    ]
    const changes = async (withPrices: boolean, options: PdfExportOptions = {}) => {
      const after = listFrom('h', 95.5)
      // Prices are chosen when the diff is computed, not when it is printed; without them no trace
      // of 95.50 may reach the paper.
      const diff = computeDiff(listFrom('k', 120), after, { withPrices })
      return (await textOf(after, { diff, providerNames: { rentalHouses: houses }, ...options }))[0]
    }
    expect(await changes(true)).toContain('Provider: Kranich → Halde, Price a day: 120.00 → 95.50')
    expect(await changes(false)).not.toContain('95')
    // With providers hidden the row still says that its provider changed, but the lookahead makes
    // sure that the former house is not named after it.
    expect(await changes(false, { showProviders: false })).toMatch(/Provider: changed(?!.*Kranich)/s)
  })

  it('never leaves the legend of changes alone on a page', async () => {
    // These lengths bring the end of the list near the foot of a page. Clamp 0 is missing from the
    // earlier list, so there is a change and thus a legend, and the last page must show the
    // heading, a row and the legend in that order.
    for (let count = 41; count < 46; count++) {
      const rows = Array.from({ length: count }, (_, index) => item(`Clamp ${index}`))
      const diff = computeDiff(listOf(category('Grip', rows.slice(1))), listOf(category('Grip', rows)))
      const last = (await textOf(listOf(category('Grip', rows)), { diff })).at(-1)
      expect(last).toMatch(/Grip.*Clamp.*Changes since/s)
    }
  })

  it('says that a row is there although no font has its name', async () => {
    // With nothing left to print of the name, the row keeps its quantity and gets a substitute
    // name.
    const [text] = await textOf(listOf(category('Grip', [item('三脚架', { details: '碳纤维' })])))
    expect(text).toMatch(/1x\s*Unnamed/)
  })

  it('leaves no gap for a house, or for whom it can ring, whose name no font has', async () => {
    // The same unprintable name serves as provider and as contact. The provider gets a substitute,
    // while the contact must not start with the comma that would join name and role.
    const providerAssignments = [{ id: 'p', type: 'rental', _sourceLabel: 'مريم' }]
    const crew = [{ id: '1', name: 'مريم', role: '1st AC', phone: '030 11' }]
    const [text] = await textOf({
      ...listOf(category('Grip', [item('Dolly', { providerAssignments })])),
      crew,
    })
    expect(text).toMatch(/Provided by\s*■\s*Unnamed/i)
    expect(text).not.toMatch(/,\s*1st/)
  })

  it('adds up equal rows, but not cables of different length', async () => {
    // Case and outer blanks do not keep names apart, but details do: 2 and 3 units of 1 m make 5x,
    // and the 10 m cable stays alone. The merged row keeps the spelling of its first source.
    const rows = [
      item('1', { name: 'Cable', details: '1 m', quantity: 2 }),
      item('2', { name: 'cable ', details: '10 m' }),
      item('3', { name: 'CABLE', details: '1 m', quantity: 3 }),
    ]
    const [text] = await textOf(listOf(category('Video', rows)))
    expect(text).toMatch(/5x\s*Cable - 1 m\s*1x\s*cable - 10 m/)
  })

  it('says how many units are owned where that is not all of them', async () => {
    // Three of five units owned prints as "3x Owned". The rows with 1 of 1 and 2 of 2 are owned in
    // full, so they merge to 3x and need no number beside "Owned".
    const owned = (id: string, quantity: number, own: number) =>
      item(id, {
        name: 'Battery',
        quantity,
        providerAssignments: [{ id, type: 'owned_user', quantity: own }],
      })
    const [text] = await textOf(
      listOf(category('Power', [owned('1', 5, 3), owned('2', 1, 1), owned('3', 2, 2)])),
    )
    expect(text).toMatch(/5x\s*Battery\s*3x Owned\s*3x\s*Battery\s*Owned/)
  })
})

// The merged list has one place per unit: the first row has two units but one camera, so null
// fills the gap and B Cam stays with the third unit. Rows with empty names are not merged, since
// nothing shows that they are the same thing.
it('merges rows of one name with the cameras of all their units', () => {
  const rows = [
    item('1', { name: 'Cable', quantity: 2, cameraAssignments: ['A Cam'] }),
    item('2', { name: 'cable ', cameraAssignment: 'B Cam', notes: '[Added by rule: Rain]' }),
    item('3', { name: '' }),
    item('4', { name: '' }),
  ]
  const printed = arrangeRows(rows, () => '').flatMap((group) => group.rows)
  expect(printed.map((row) => row.item)).toEqual([
    {
      ...rows[0],
      quantity: 3,
      cameraAssignments: ['A Cam', null, 'B Cam'],
      _mergedSourceIds: ['1', '2'],
      _mergedRuleNames: ['Rain'],
    },
    rows[2],
    rows[3],
  ])
})

// After Z the letters double, and "AA Cam" also begins with an A. Each assignment must find its
// own camera and not the first one that shares its opening letter.
it('tells the 27th camera from the first', () => {
  const cameras = ['A', 'AA'].map((letter) => ({ letter, color: letter, camera: { id: letter } }))
  const row = item('1', { cameraAssignments: ['A Cam', 'AA Cam'] })
  expect(cameraBadges(row, { cameras, options: {} }).map(({ letter }) => letter)).toEqual(['A', 'AA'])
})

// Row 2 stands between members of one set. Groups follow the order of the list, so the set is not
// gathered up but opens again behind it, with one item before and two after.
it('continues an interrupted gear set as a second group', () => {
  const inSet = { _gearSetId: 's', _gearSetName: 'Primes' }
  const groups = groupGearSets([item('1', inSet), item('2'), item('3', inSet), item('4', inSet)])
  expect(groups.map(({ type, items }) => [type, items.length])).toEqual([
    ['set', 1],
    ['item', 1],
    ['set', 2],
  ])
})
