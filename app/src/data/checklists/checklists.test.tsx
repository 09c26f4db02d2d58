import { toDay } from '@common/wallTime'
import { beforeEach, expect, it, vi } from 'vitest'
import { clientProvider } from '@/data/projects'
import { translate } from '@/i18n'
import type { GearItem, Project } from '@/types'
import {
  announceOverdue,
  buildChecklistProjectBrief,
  createNoticeBoard,
  detectChecklistDepartments,
  finalizeReturn,
  findMissingItems,
  groupChecklistItemsByCategory,
  groupTasksByDay,
  isBillable,
  lostRowsOf,
  parseAiChecklistOutput,
  planningLines,
  readReturnList,
  readReturnLists,
  reopenReturn,
  returnRowsOf,
  setReturnCondition,
  splitSuggestions,
  withTasks,
  writeReturnList,
} from './index'
import { restoreReturnLists } from './returnLists'

beforeEach(() => localStorage.clear())

const item = (id: string, more: Partial<GearItem>): GearItem => ({ id, name: id, quantity: 1, ...more })
const rental = { id: 'a1', type: 'rental', quantity: 2, rentalHouseIds: ['house'] }
const project = {
  id: 'p',
  name: 'Nordlicht',
  temporaryGear: [],
  categories: [
    {
      id: 'c',
      name: 'Camera',
      items: [
        item('Body', {
          quantity: 3,
          providerAssignments: [
            rental,
            { id: 'a2', type: 'owned_user', ownedGearItemId: 'own', quantity: 1 },
          ],
        }),
        item('Plate', { quantity: 2, _ownedGearId: 'own' }),
      ],
    },
  ],
} as Project

it.each([
  ['Aputure 600d and Sennheiser MKH 416', ['Lighting', 'Audio']],
  ['the shred', ['Camera']],
  ['two redheads', []],
  ['Canon C70 with follow-focus motor', ['Camera', 'FIZ/Follow Focus']],
])('hears departments in "%s"', (text, departments) => {
  expect(detectChecklistDepartments(text)).toEqual(departments)
})

const two = '{"items": [{"label": "Clean", "notes": 5}, {"notes": "x"}]}'
it.each([
  [
    `Here you are:\n\`\`\`json\n${two}\n\`\`\`\nGood luck`,
    ['Clean'],
    ['Item 2: missing or invalid "label" — skipped.'],
  ],
  [`Sure! ${two} Anything else?`, ['Clean'], ['Item 2: missing or invalid "label" — skipped.']],
  ['{"items": []}', [], ['No "items" array found in the response, or it is empty.']],
  ['[1]', [], ['Response is not a JSON object.']],
  ['{"items": [', [], ['Invalid JSON. Please make sure you copied the complete AI output.']],
  [null, [], ['No AI output to parse.']],
])('reads an answer of an AI tool: %s', (output, labels, errors) => {
  const result = parseAiChecklistOutput(output)
  expect([result.items.map(({ label }) => label), result.errors]).toEqual([labels, errors])
  expect(result.valid).toBe(labels.length > 0)
})

it('describes a project, groups its tasks and knows what is on the list', () => {
  expect(buildChecklistProjectBrief(project)).toBe(
    'Project: Nordlicht\n\nGear List:\n  Camera: 3× Body, 2× Plate',
  )
  const groups = groupChecklistItemsByCategory([{ category: 'own' }, {}, { category: 'camera' }])
  expect(groups.map(({ key }) => key)).toEqual(['camera', 'gear', 'own'])
  const lines = [
    { label: 'Clean the sensor.', notes: '' },
    { label: 'New', notes: '' },
    { label: 'new!', notes: '' },
  ]
  const { suggestions, duplicates } = splitSuggestions(lines, [{ label: 'clean  the Sensor' }])
  expect([suggestions.length, duplicates.length]).toEqual([1, 2])
})

it('has a task once that two people take from one template, and twice where somebody wants it twice', () => {
  const lines = ['Check lenses', 'Charge batteries'].map((label) => ({ label, source: undefined }))
  const begin = () => withTasks([], lines, 'p prep')
  expect(begin()).toEqual(begin())
  expect(new Set(withTasks(begin(), lines, 'p prep').map(({ id }) => id)).size).toBe(4)
})

it('puts tasks below their days, and those without one at the end', () => {
  const days = ['', '2026-03-04', 'soon', '2026-02-27', '2026-03-04', undefined]
  const groups = groupTasksByDay(days.map((dueDate) => ({ dueDate })))
  expect(groups.map(({ day, items }) => [day && toDay(day), items.length])).toEqual([
    ['2026-02-27', 1],
    ['2026-03-04', 2],
    [0, 3],
  ])
})

it('proposes what crew and days need, due on the day before', () => {
  const planned: Project = {
    ...project,
    crew: [{ id: 'n', name: 'Nuri', role: '1st AC' }, { id: 'e' }, { id: 'm', name: 'Me', ownLabour: true }],
    excludeWeekendsFromCalendar: true,
    shootSchedule: {
      prepPeriods: [{ start: '2026-03-04', end: '2026-03-05' }],
      // Begins on a Saturday.
      shootingPeriods: [
        { start: '2026-03-07', end: '2026-03-10' },
        { start: '2026-03-19', end: '' },
      ],
      returnDays: [],
    },
  }
  const duesOn = (today: string) =>
    planningLines(planned, today, translate).map(({ label, dueDate }) => [label, dueDate])
  const second = [
    ['Arrange the transport for shoot day 3', '2026-03-18'],
    ['Clear access to the location of shoot day 3', '2026-03-18'],
  ]
  expect(duesOn('2026-03-01')).toEqual([
    ['Ask Nuri whether they can come', '2026-03-03'],
    ['Arrange the transport for shoot day 1', '2026-03-08'],
    ['Clear access to the location of shoot day 1', '2026-03-08'],
    ...second,
  ])
  expect(duesOn('2026-03-09')).toEqual(second)
  expect(planningLines({ ...planned, shootSchedule: undefined }, '2026-03-01', translate)).toEqual([
    { label: 'Ask Nuri whether they can come', notes: '1st AC', category: 'planning' },
  ])
})

it('lists what has to come back, own gear once however many rows name it', () => {
  const canceled = item('Canceled', { status: 'canceled', providerAssignments: [rental] })
  const categories = [...project.categories, { id: 'd', name: 'Lenses', items: [canceled] }]
  expect(returnRowsOf({ categories }).map(({ id, quantity, houseId }) => [id, quantity, houseId])).toEqual([
    ['own', 3, undefined],
    ['Body:a1', 2, 'house'],
  ])
})

it('lists what people of the project brought, also own gear of no inventory, and bills the client for nothing of their own', () => {
  const from = (id: string, more: object) =>
    item(id, { providerAssignments: [{ id: 'a', quantity: 1, ...more } as never] })
  const items = [
    from('Kit', { type: 'crewmember', crewMemberId: 'm' }),
    from('Lens', { type: 'shared_connected_crew', ownedGearItemId: 'theirs' }),
    from('Drone', clientProvider),
    from('Tripod', { type: 'owned_user', ownerUid: 'mara', ownerName: 'Mara' }),
    { ...from('Listed', { type: 'owned_user' }), _ownedGearId: 'listed' },
  ]
  const rows = returnRowsOf({ categories: [{ id: 'c', name: 'Camera', items }] })
  expect(rows.map((row) => [row.id, row.supplier?.type, isBillable(row)])).toEqual([
    ['Kit:a', 'crewmember', true],
    ['Lens:a', 'shared_connected_crew', true],
    ['Drone:a', 'client', false],
    ['Tripod:a', 'owned_user', true],
    ['listed', undefined, true],
  ])
})

it('lists what came for some days only, own gear once for all its days, and none that a house brought instead', () => {
  const own = { id: 'a', type: 'owned_user', ownedGearItemId: 'own', quantity: 2 }
  const card = (id: string, day: string, providers: GearItem['providerAssignments']) => ({
    id,
    name: 'Drone',
    startDate: day,
    endDate: day,
    items: [item(`Drone ${id}`, { quantity: 2, providerAssignments: providers })],
  })
  const temporaryGear = [
    card('1', '2026-03-02', [own, rental]),
    card('2', '2026-03-05', [own]),
    card('3', '2026-03-05', [{ ...own, quantity: 1 }]),
  ]
  const fromSet = item('Lens', { _ownedGearId: 'lens', providerAssignments: [{ ...rental, id: 'a3' }] })
  const categories = [{ id: 'c', name: 'Lenses', items: [fromSet] }]
  expect(returnRowsOf({ categories, temporaryGear }).map(({ id, quantity }) => [id, quantity])).toEqual([
    ['Lens:a3', 2],
    ['own', 3],
    ['Drone 1:a1', 2],
  ])
})

it('keeps what is missing to be found or billed, also once its row has left the gear list', () => {
  const [, row] = returnRowsOf(project)
  const list = finalizeReturn(setReturnCondition(null, 'Body:a1', 'missing', row))
  writeReturnList('rental', 'p', list)
  const tidied = { ...project, categories: [] }
  expect(
    findMissingItems({ projects: [tidied], rentalHouses: [{ id: 'house', name: 'Kranich' }] }),
  ).toMatchObject([{ name: 'Body', houseName: 'Kranich' }])
  expect(lostRowsOf('rental', list, returnRowsOf(tidied))).toMatchObject([
    { id: 'Body:a1', name: 'Body', quantity: 2 },
  ])
  expect(lostRowsOf('rental', list, returnRowsOf(project))).toEqual([])
  const unnamed = setReturnCondition(null, 'Body:a1', 'missing')
  expect(lostRowsOf('rental', unnamed, returnRowsOf(tidied))).toEqual([])
})

it('reminds once on the seventh day, not after a reload, and anew after the next loss', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 22) })
  const raised: string[] = []
  const look = async (isKept = true) => {
    announceOverdue(
      findMissingItems({ projects: [project], rentalHouses: [{ id: 'house', name: 'Kranich' }] }),
      createNoticeBoard({
        async show(_id, { name, houseName, dayCount }) {
          if (!isKept) return new Promise(() => {}) // The page closes meanwhile.
          return raised.push(`${name}, ${houseName}, ${dayCount}`)
        },
      }),
    )
    await vi.advanceTimersByTimeAsync(0)
  }
  const lose = () =>
    writeReturnList(
      'rental',
      'p',
      finalizeReturn(setReturnCondition(readReturnList('rental', 'p'), 'Body:a1', 'missing')),
    )
  lose()
  vi.setSystemTime(new Date(2026, 2, 6, 23, 59))
  await look()
  expect(raised).toEqual([])
  vi.setSystemTime(new Date(2026, 2, 7, 0, 1))
  await look(false)
  await look()
  await look()
  expect(raised).toEqual(['Body, Kranich, 7'])

  writeReturnList('rental', 'p', setReturnCondition(readReturnList('rental', 'p'), 'Body:a1', 'ok'))
  await look()
  writeReturnList('rental', 'p', reopenReturn(readReturnList('rental', 'p')))
  lose()
  vi.setSystemTime(new Date(2026, 2, 13, 8))
  await look()
  expect(raised).toHaveLength(2)

  const list = readReturnList('rental', 'p')
  writeReturnList('rental', 'p', {
    items: (list?.items ?? []).map((entry) => ({ ...entry, invoicedAt: 'x' })),
  })
  expect(findMissingItems({ projects: [project] })).toEqual([])
})

it('puts return lists back from a backup, but never over what this device has ticked off', () => {
  writeReturnList('owned', 'p', { items: [{ id: 'own', condition: 'ok' }] })
  const backup = JSON.parse(JSON.stringify(readReturnLists('p')))
  expect(readReturnLists('other')).toBeNull()
  localStorage.clear()
  for (const stored of [backup, { owned: { items: [] } }, 'damaged']) restoreReturnLists('p', stored)
  expect(readReturnList('owned', 'p')?.items).toEqual([{ id: 'own', condition: 'ok' }])
})
