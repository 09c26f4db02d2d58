/*
 * Checks how gear noted on timesheet days is carried over into a project's gear list. Entries are
 * first aggregated with the owned gear and the sets, then mirrored into the project under an
 * owner. Gear that the list lacks becomes a temporary row, while a row already there is only
 * marked with the dates.
 */
import { describe, expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { GearItem, Project } from '@/types'
import { aggregateGearUsage, applyGearMirror, gearUsageSignature } from '..'

const ownedGear = [
  { id: 'cam', label: 'Camera body', device_library_item_id: 'dev' },
  { id: 'lens', label: 'Lens 35' },
  { id: 'bag', label: 'Bag' },
]
/**
 * The set holds the lens twice, which is where the quantity of 2 in the first test comes from.
 */
const gearSets = [{ id: 'kit', name: 'Kit', items: [{ id: 'lens', owned_gear_id: 'lens', quantity: 2 }] }]
const day = (
  date: string,
  ...used: [kind: 'gear' | 'set', refId: string, quantity?: number][]
): TimeEntry => ({
  id: date,
  timesheetProjectId: 't',
  date,
  gearUsage: used.map(([kind, refId, quantity]) => ({ kind, refId, quantity })),
})
const desired = (...entries: TimeEntry[]) => aggregateGearUsage(entries, ownedGear, gearSets)
/**
 * The quantity stands before the spread, so that an item can override it.
 */
const project = (items: Partial<GearItem>[] = []) =>
  ({
    id: 'p',
    categories: [{ id: 'c', name: 'Camera', items: items.map((item) => ({ quantity: 1, ...item })) }],
    temporaryGear: [],
  }) as unknown as Project
const mirror = (target: Project, used: ReturnType<typeof desired>, owner = 'me') =>
  applyGearMirror(target, used, { syncCategoryName: 'From time tracking', owner })
const rowsOf = ({ temporaryGear }: Project) =>
  temporaryGear.flatMap(({ items }) =>
    items.map(({ name, quantity, usageDates }) => [name, quantity, usageDates]),
  )

describe('gear of a timesheet', () => {
  const days = [day('2026-02-10', ['gear', 'cam', 2]), day('2026-02-09', ['gear', 'cam'], ['set', 'kit'])]

  it('is one row with the most of any day, and the members of its sets', () => {
    const after = mirror(project(), desired(...days))
    // The camera was used twice on one day and once on another: the row takes the larger number,
    // not the sum of 3, and its dates are sorted.
    expect(rowsOf(after)).toEqual([
      ['Camera body', 2, ['2026-02-09', '2026-02-10']],
      ['Lens 35', 2, ['2026-02-09']],
    ])
    // `toBe` asks for the very same object: a mirror with nothing to change must not look like an
    // edit.
    expect(mirror(after, desired(...days))).toBe(after)
    // As another device gets it from the server.
    const received = JSON.parse(JSON.stringify(after), (_, value) =>
      value && !Array.isArray(value) && typeof value === 'object'
        ? Object.fromEntries(Object.entries(value).sort())
        : value,
    )
    // Reordered keys and dropped undefined values must not count as a change either.
    expect(mirror(received, desired(...days))).toBe(received)
    expect(mirror(after, desired()).temporaryGear).toEqual([])
  })

  it('marks the row that the list has already', () => {
    const before = project([{ id: 'i', name: 'Alpha', deviceLibraryItemId: 'dev' }])
    const after = mirror(before, desired(day('2026-02-09', ['gear', 'cam'])))
    // The names differ, so the row is found by its device library id, and the dates are kept under
    // the owner.
    expect(after.categories[0]?.items[0]?._ttUsage).toEqual({ me: ['2026-02-09'] })
    expect(after.temporaryGear).toEqual([])
    // Once the usage is gone, the mark goes too, and the row is as it was.
    expect(mirror(after, desired())).toEqual(before)
    // The signature has to change with rows that matter to the mirror, but not with a mere note on
    // one.
    const signature = (target: Project) => gearUsageSignature(desired(...days), target)
    expect(signature(before)).not.toBe(signature(project()))
    expect(signature(before)).toBe(
      signature(project([{ id: 'i', name: 'Alpha', deviceLibraryItemId: 'dev', notes: 'x' }])),
    )
  })

  it('is called as on its last day, in whatever order a device holds them', () => {
    const named = (date: string, snapshotName: string): TimeEntry => ({
      ...day(date),
      gearUsage: [{ kind: 'gear', refId: 'cam', snapshotName }],
    })
    const later = [named('2026-02-17', 'A Cam'), named('2026-02-10', 'Camera')]
    // Both orders must yield the name noted on 17 February, the later day.
    for (const entries of [later, later.toReversed()]) {
      expect(rowsOf(mirror(project(), desired(...entries)))).toEqual([
        ['A Cam', 1, ['2026-02-10', '2026-02-17']],
      ])
    }
  })

  it('leaves alone what colleagues used, whose timesheets are elsewhere', () => {
    const mine = desired(day('2026-02-09', ['gear', 'cam']))
    const theirs = desired(day('2026-02-10', ['gear', 'bag']))
    // The second owner's run knows nothing of the camera, yet has to leave its row in place.
    const both = mirror(mirror(project(), mine), theirs, 'you')
    expect(rowsOf(both).map(([name]) => name)).toEqual(['Camera body', 'Bag'])
    // Then nothing travels any more.
    expect(mirror(both, mine)).toBe(both)
    expect(mirror(both, theirs, 'you')).toBe(both)
    // Emptying one owner's usage removes only the rows that nobody else used.
    expect(rowsOf(mirror(both, desired())).map(([name]) => name)).toEqual(['Bag'])
  })
})
