/*
 * Checks the quick switcher from scoring single commands up to the finished sections. Small
 * records go through `findRecords`, and two tests pass its result on to `querySources`, so that
 * search, arrangement and labels are checked together. Contexts and records hold little more than
 * the tested code reads and are cast to the full types. Expected lists are mostly exact, so an
 * additional result fails a test just as a lacking one does.
 */
import { expect, it } from 'vitest'
import { correctQuery } from '@/shared/utils/searchUtils'
import type { Project } from '@/types'
import type { NamedDevice } from '../hooks/quickSwitcherFilters'
import { findRecords, nothing } from './findRecords'
import { COMMAND_MATCH, findLabelJumpTarget, getContextualActions, scoreCommandMatch } from './matching'
import type { Command } from './result'
import { slashCommands } from './slashCommands'
import { querySources, type SearchContext } from './sources'
import { withLabels } from './vocabulary'

/**
 * Shared by the searches that should run to their end: its controller is not kept, so nothing can
 * abort it. The test of stopping makes its own.
 */
const { signal } = new AbortController()

// "pdf" is also a whole keyword, worth 70, but a match in the label returns before keywords are
// looked at, hence `labelSubstring`. For "print", "reprint" comes first and gives 30; the later
// exact keyword must raise that to 70.
it.each([
  ['export', 'labelPrefix'],
  ['pdf', 'labelSubstring'],
  ['export pdf', 'labelExact'],
  ['print', 'keywordExact'],
  ['pri', 'keywordPrefix'],
  ['int', 'keywordSubstring'],
] as const)('finds a command by "%s": %s', (query, level) =>
  expect(scoreCommandMatch({ label: 'Export PDF', keywords: ['reprint', 'print', 'pdf'] }, query)).toBe(
    COMMAND_MATCH[level],
  ),
)

it('offers what fits the open page', () => {
  // The translator returns its English fallback, so no language has to be loaded.
  const routes = (id: string | null, path: string | null) =>
    getContextualActions(id, path, (_, english) => english).map(({ route }) => route)
  // Without a given id it is taken from the path, up to the next slash: "/project/abc123/gear"
  // gives "abc123".
  expect(routes(null, '/project/abc123/gear')).toEqual([
    '/project/abc123?tab=gearlist&action=add-item',
    '/project/abc123?tab=crew',
    '/?action=archive&projectId=abc123',
  ])
  // A given id wins over the one in the path.
  expect(routes('given', '/project/abc123')[1]).toBe('/project/given?tab=crew')
  expect(routes(null, '/device-library/xyz')).toEqual(['/owned-gear'])
  expect(routes(null, '/contacts')).toEqual([])
  expect(routes(null, null)).toEqual([])
})

it('jumps to the exact name before one that only begins so', () => {
  // The device named exactly "Ufer" must be passed over, as devices are not a kind to jump to.
  // "Ufer!" counts as exact because punctuation is dropped from labels. The item without a label
  // is skipped but still counted, so "Ufer, Folge 2" has index 1.
  const sections = [
    { id: 'devices', type: 'device', items: [{ label: 'Ufer' }] },
    { id: 'projects', type: 'project', items: [{}, { label: 'Ufer, Folge 2' }, { label: 'Ufer, Folge 3' }] },
    { id: 'commands', type: 'command', items: [{ label: 'Ufer!' }] },
  ]
  expect(findLabelJumpTarget(sections, 'ufer')).toEqual({ sectionId: 'commands', itemIndex: 0 })
  expect(findLabelJumpTarget(sections, 'ufer folge')).toEqual({ sectionId: 'projects', itemIndex: 1 })
  expect(findLabelJumpTarget(sections, '')).toBeNull()
  expect(findLabelJumpTarget(null, 'ufer')).toBeNull()
})

/**
 * Items use their name as id, so the same device has the same id in both projects.
 */
const project = (id: string, name: string, items: string[]) =>
  ({
    id,
    name,
    categories: [{ id: `${id}-1`, name: 'Gear', items: items.map((item) => ({ id: item, name: item })) }],
  }) as unknown as Project
/**
 * "Crane" is only in `temporaryGear`, so it is found only if that is searched together with the
 * ordinary categories.
 */
const projects = [
  {
    ...project('1', 'Kaltes Ufer', ['ALEXA Mini LF', 'V-Mount battery']),
    temporaryGear: project('days', '', ['Crane']).categories,
  },
  project('2', 'München', ['ALEXA Mini LF', 'SmallHD Cine 7']),
]

// Words may be spread over a row and its project: "alexa munchen" leaves out the same camera in
// project 1. "batery" is in no name, so its row comes from the guesses.
it.each([
  ['smallhd', ['2 SmallHD Cine 7']],
  ['Akku', ['1 V-Mount battery']],
  ['alexa munchen', ['2 ALEXA Mini LF']],
  ['crane', ['1 Crane']],
  // The project itself is found, not each of its rows.
  ['munchen', []],
  ['batery', ['1 V-Mount battery']],
])('finds rows of gear lists for "%s"', async (query, expected) => {
  const records = { ...nothing, projects, devices: [] }
  const { items } = await findRecords(records, query.toLowerCase().split(' '), signal)
  expect(items.map((match) => `${match.project.id} ${match.item.name}`)).toEqual(expected)
})

it.each([
  ['alexa mini lf', ['devices', 'items']],
  ['arri alexa mini lf', ['devices', 'items']],
  ['alexa mini', ['items', 'devices']],
])(
  'lists a device before the gear lists that have it once its name is complete: "%s"',
  async (query, order) => {
    const device = (name: string) => ({ id: name, name, brand: 'ARRI' }) as NamedDevice
    // The cage stands first and has all words of "alexa mini lf" too, so the camera leads only if
    // the devices are put in order.
    const devices = [device('Cage for ALEXA Mini LF'), device('ARRI ALEXA Mini LF')]
    const rows = [project('3', 'Ufer', ['ARRI ALEXA Mini LF'])]
    const found = await findRecords({ ...nothing, projects: rows, devices }, query.split(' '), signal)
    const context = { t: (_: string, text: string) => text, query, found, others: [], commands: [] }
    // The context has no `total` and no `isNarrowed`, so the row for all results stays away and
    // only the two expected sections are left.
    const sections = querySources(context as unknown as SearchContext)
    expect(sections.map(({ id }) => id)).toEqual(order)
    expect(sections.find(({ id }) => id === 'devices')?.items[0]?.label).toBe('ARRI ALEXA Mini LF')
  },
)

it('tells projects of one name apart by their days', async () => {
  const yearly = ['2026-01-12', '2027-01-11'].map((start) => ({
    ...project(start, 'Exercise', []),
    client: 'Hallig Film',
    temporaryGear: [],
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ id: start, start, end: start }], returnDays: [] },
  }))
  const found = await findRecords({ ...nothing, projects: yearly, devices: [] }, ['exercise'], signal)
  const context = { t: (_: string, text: string) => text, query: 'exercise', found, others: [], commands: [] }
  const [section] = querySources(context as unknown as SearchContext)
  const details = section?.items.map(({ detail }) => detail)
  // Sorted as text, since the order of the projects does not matter here; "11.1.2027" therefore
  // precedes the earlier "12.1.2026".
  expect(details?.sort()).toEqual(['Hallig Film, 11.1.2027', 'Hallig Film, 12.1.2026'])
})

it('corrects the names of pages too, after those of records', () => {
  const corpus = { words: ['alexa'], written: new Map([['alexa', 'ALEXA']]), text: 'alexa' }
  // "Alexa" is in the labels as well, yet the correction must keep the spelling "ALEXA" of the
  // records.
  const withPages = withLabels(corpus, ['Calendar', 'Alexa'])
  expect(correctQuery('calender alxa', withPages)[0]).toBe('Calendar ALEXA')
})

it('stops when a newer query takes its place', async () => {
  const many = Array.from({ length: 3000 }, (_, index) =>
    project(
      `${index}`,
      `Film ${index}`,
      Array.from({ length: 20 }, (_, row) => `Monitor ${index}.${row}`),
    ),
  )
  const searching = new AbortController()
  // Not awaited yet, so that the abort below comes while the lists are still being searched.
  const found = findRecords({ ...nothing, projects: many }, ['monitor'], searching.signal)
  searching.abort()
  await expect(found).rejects.toThrow(/abort/i)
})

it.each([
  ['/', ['/new', '/export', '/theme', '/help']],
  ['/new', ['/new']],
  [' /ex', ['/export']],
  ['/dunkel', ['/theme']],
  ['/xyz', []],
  ['new', null],
])('after a slash lists what can be done: "%s"', (query, expected) => {
  const named = (id: string, label: string, ...keywords: string[]) =>
    ({ id, label, keywords }) as never as Command
  // In another order than the expected list for "/", which follows the table of names. "New crew"
  // has no name there, so "/new" must not find it.
  const commands = [
    named('/help', 'Help'),
    named('tab-crew', 'New crew'),
    named('new-project', 'New Project'),
    named('toggle-theme', 'Light or dark', 'Dunkel'),
    named('export-pdf', 'Export PDF'),
  ]
  // `?? null` is needed because the optional call gives undefined where `slashCommands` returns
  // null.
  expect(slashCommands(commands, query)?.map(({ detail }) => detail) ?? null).toEqual(expected)
})
