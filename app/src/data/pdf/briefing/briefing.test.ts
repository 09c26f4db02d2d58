/*
 * Prints whole briefings through `collectBriefing` and `pdfMaker`, reads the text back page by
 * page and looks for single facts in it. Dates, values and the device roster are asked of their
 * helpers directly, without paper. The last test reads the source of `CameraPackage` as text and
 * compares its fields with the places that print them, so a new field without a place fails here.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { Project } from '@/types'
import packageSource from '@/types/cameraPackage.ts?raw'
import { textOfPdf } from '../../../../test/pdfText'
import { sampleProject } from '../../../../test/sampleState'
import { pdfMaker } from '../pdfMaker'
import { formatDateRangeCompact, formatValue } from './briefingHelpers'
import { collectBriefing } from './collectBriefing'
import { buildDeviceRoster, deviceSlotMap } from './deviceRoster'

const print = async (project: Project, locale = 'en') =>
  textOfPdf(
    await pdfMaker.makePdf({
      kind: 'briefing',
      locale,
      createdAt: '2026-03-01T12:00:00Z',
      data: await collectBriefing(project, {
        deviceCatalog: null,
        deviceLibrary: [],
        contacts: addressBookOf([
          { id: 'c', name: 'Katja Wiechers', company: 'fjordlys film', phone: '0171 39200 11' },
        ]),
        rentalHouses: [{ id: 'house', name: 'Kranich' }] as never,
        focusMonitorOf: () => 'Focus 7',
      }),
    }),
  )

it('prints each camera on pages of its own, with everything that its package holds', async () => {
  const project = sampleProject()
  const [first, ...others] = project.settings?.cameraPackages ?? []
  // The first and the last of these are looked for below, so a long list cut short at the end of a
  // page would fail.
  const notes = Array.from({ length: 70 }, (_, index) => ({
    id: `${index}`,
    name: `Setup ${index} → end`,
    items: [],
    gearItems: [],
    cables: [],
  }))
  const pages = await print({
    ...project,
    crew: [{ id: 'm', name: 'Mira Vehling', role: '1st AC', phone: '0171 39200 31' }],
    temporaryCrew: [{ id: 't', name: 'Levin', dayRate: 450 }],
    temporaryGear: [
      {
        id: 'crane',
        name: 'Crane day',
        items: [
          { id: '1', name: 'Crane', quantity: 2, weight_kg: 41 },
          { id: '2', name: 'Rope', quantity: 1 },
        ],
      },
    ],
    providerPickupAppointments: { house: { pickupAt: '2026-03-02T08:00:00Z' } },
    settings: {
      cameraPackages: [
        {
          ...(first as NonNullable<typeof first>),
          codec: 'ARRIRAW',
          specialSetups: notes,
          userButtons: { camera: ['record', '', 'zebra'] },
        },
        ...others,
      ],
    },
  })
  expect(pages[0]).toMatch(/^\s*BRIEFING/)
  const text = pages.join('\n')
  // Two cranes of 41 kg make 82 kg, and the rope without a weight turns the sum into "at least".
  // Zebra stays number 3 although the second button is empty.
  for (const wanted of [
    'Katja Wiechers',
    'Mira Vehling',
    'ARRIRAW',
    '3. Zebra',
    'Setup 0 →',
    'Setup 69 →',
    'Focus 7',
    '450 / day',
    'Kranich',
    'at least 82 kg',
  ])
    expect(text).toContain(wanted)
  // Blanks are taken out first, so the heading counts however the PDF spaces its letters.
  expect(pages.filter((page) => page.replace(/\s/g, '').includes('CAMERAPACKAGE'))).toHaveLength(3)
  expect(pages.at(-1)).toContain(`Page ${pages.length} / ${pages.length}`)
})

it('needs neither dates nor people, cameras or gear', async () => {
  const pages = await print({ id: 'p', name: '北', categories: [], temporaryGear: [] }, 'de')
  expect(pages).toHaveLength(1)
})

// A month or year that both days share is named once, and an empty end leaves the first day alone.
// A start that is no day gives nothing, even beside a valid end.
it.each([
  ['2026-03-05', '2026-03-09', '5 – 9 March 2026'],
  ['2026-03-30', '2026-04-01', '30 March – 1 April 2026'],
  ['2026-03-05', '', '5 March 2026'],
  ['soon', '2026-03-05', ''],
])('writes the days from %s to %s', (start, end, text) => {
  // The formatter may use other blanks than the plain one, such as thin or no-break spaces; `\s`
  // matches them too.
  expect(formatDateRangeCompact(start, end, 'en').replace(/\s/g, ' ')).toBe(text)
})

it('speaks the language of the paper where a choice or a category is stored in English', async () => {
  const project = sampleProject()
  const rigging = { scenarios: ['Underwater', 'Extreme cold (snow)'], cameraHandle: ['Hand Grips'] }
  const camera = { id: 'a', camera: 'Body', rigging, tripodPreferences: { bowlType: '150 mm bowl' } }
  const lenses = { id: 'l', name: 'Lenses', items: [{ id: 'p', name: 'Prime', quantity: 1, weight_kg: 2 }] }
  const text = String(
    await print({ ...project, categories: [lenses], settings: { cameraPackages: [camera] } }, 'de'),
  )
  for (const word of ['Unterwasser', 'Handgriffe', '150-mm-Schale', 'Objektive']) expect(text).toContain(word)
})

it('writes a note about several motors once, below them', () => {
  const fizMotors = ['Focus motor', 'Iris motor']
  const roster = buildDeviceRoster({ fizMotors, notes: { fizMotors: 'Long arm' } }, null)
  // Both motors come from one field with one note, so the last entry carries it and the one before
  // stays empty.
  expect(roster.map(({ notes }) => notes)).toEqual(['', 'Long arm'])
})

it.each([
  [undefined, 4],
  [6, 6],
])('names as many batteries as the gear list has, where somebody wants %s', (batteryCount, quantity) => {
  const catalog = {
    cameras: { Body: { powerDrawWatts: 60 } },
    batteries: { Brick: { capacity: 150, mount_type: 'V-Mount' } },
  }
  const roster = buildDeviceRoster({ camera: 'Body', battery: 'Brick', batteryCount }, catalog)
  expect(roster.find(({ name }) => name === 'Brick')).toMatchObject({ quantity })
})

it('names the draw of a camera with its codec, as diagram and runtime have it', () => {
  const catalog = { cameras: { Body: { powerDrawWatts: 12 } } }
  // The catalogue names 12 W in both cases; only the codec raises the second to 20.4 W, so it has
  // to reach the roster.
  const [raw, compressed] = ['ARRIRAW', 'H.265'].map(
    (codec) => buildDeviceRoster({ camera: 'Body', codec }, catalog)[0]?.specs,
  )
  expect([raw, compressed]).toEqual([['12 W'], ['20.4 W']])
})

it('formats values', () => {
  // This `t` answers its English fallback. `a` vanishes together with its key, and in `c` the
  // blank text is dropped while `true` becomes a word.
  const t = (_: string, english = '') => english
  expect(formatValue({ a: '', b: 2, c: [true, ' '] }, t)).toBe('b: 2 · c: Yes')
})

/** On cards of their own, in the head of the block, or by what the gear list lacks. */
const elsewhere =
  'id label letterIndex notes batteryCount powerPrefs lenses storageMedia matteboxFilter specialSetups setupTransitions startDate endDate monitoring videoDistribution cameraSupportSystem rigging userButtons tripodPreferences slowMotion codec colorSpace gamma diagramAvailable diagramPositions _offList'.split(
    ' ',
  )

it('has a place on paper for whatever a camera package can hold', () => {
  // Takes the body of the interface up to the first brace at the start of a line. The next pattern
  // wants exactly two blanks before a name, which leaves out the fields of nested objects.
  const [, body = ''] = /interface CameraPackage [^{]*\{\n(.*?)^\}/ms.exec(packageSource) ?? []
  const fields = [...body.matchAll(/^ {2}(\w+)\??:/gm)].map(([, field]) => field)
  const printed = [...deviceSlotMap.map(({ path }) => path), ...elsewhere]
  // Without this, a pattern that no longer matches would give an empty list, and the next line
  // would pass for nothing.
  expect(fields.length).toBeGreaterThan(20)
  expect(fields.filter((field) => !printed.includes(field ?? ''))).toEqual([])
})
