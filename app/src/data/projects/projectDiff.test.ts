/*
 * Compares small hand-made gear lists and moves one project through export, keeping and restoring.
 * The comparison is tested directly first; then its summary serves as a check on the version
 * functions, since a fresh baseline must show no differences against the project it came from. The
 * later cases chain their results, each step working on the project that the one before returned.
 */
import { expect, it } from 'vitest'
import type { Category, GearItem, Project } from '@/types'
import { computeDiff, filterCategoriesByDiff } from './projectDiff'
import { markProjectExported, withKeptVersion, withVersionBack } from './projectVersions'

/**
 * The id doubles as the name, so expectations can name items by either; `fields` comes last and
 * can override both.
 */
const item = (id: string, fields: Partial<GearItem> = {}): GearItem => ({
  id,
  name: id,
  quantity: 1,
  ...fields,
})
const category = (id: string, items: GearItem[], name = id): Category => ({ id, name, items })

it('tells added, changed, moved and removed items apart', () => {
  const owned = [{ id: 'a', type: 'owned_user', quantity: 1 }]
  const before = {
    categories: [
      category('Camera', [
        item('body', { providerAssignments: owned }),
        item('cage'),
        item('Cable'),
        item('battery'),
      ]),
      category('Lenses', [item('adapter')]),
    ],
  }
  // `body` differs in ways that must not count: blank details are trimmed to nothing, and an owner
  // is stamped on the same owned gear. `cage` changes its category and its quantity at once.
  const after = {
    categories: [
      category('Camera', [
        item('body', {
          details: ' ',
          providerAssignments: [{ ...owned[0], id: 'a', ownerUid: 'u' } as never],
        }),
        item('matte box', { quantity: 2 }),
      ]),
      category('Lenses', [item('cage', { quantity: 2 })], 'Optics'),
      category('Grip', [item('new')]),
    ],
  }
  const diff = computeDiff(before, after)
  // Added are `matte box` and `new`, modified is `cage`, removed are `battery`, `Cable` and
  // `adapter`. The move of `cage` counts neither as a removal nor as an addition.
  expect(diff?.summary).toEqual({ added: 2, modified: 1, removed: 3 })
  expect(diff?.itemChangesById.get('body')).toEqual({ type: 'unchanged' })
  expect(diff?.itemChangesById.get('cage')).toEqual({
    type: 'modified',
    changes: { quantity: { from: 1, to: 2 } },
    movedFrom: { categoryId: 'Camera', categoryName: 'Camera' },
  })
  // `battery` comes before `Cable` although it stood after it: names are sorted without regard to
  // case. `adapter` follows because its category came second.
  expect(diff?.removedItems.map((entry) => entry.item.name)).toEqual(['battery', 'Cable', 'adapter'])
  expect(Object.fromEntries(diff?.categoryChanges ?? [])).toEqual({
    Lenses: { type: 'renamed', oldName: 'Lenses' },
    Grip: { type: 'added' },
  })
  expect(
    filterCategoriesByDiff(after.categories, diff?.itemChangesById, 'removed', diff?.removedItems),
  ).toMatchObject([
    { id: 'Camera', items: [{ name: 'battery', _isRemoved: true }, { name: 'Cable' }] },
    { id: 'Lenses' },
  ])
  // Lenses drops out here, as its one item is modified and not added.
  expect(
    filterCategoriesByDiff(after.categories, diff?.itemChangesById, 'added').map(({ id }) => id),
  ).toEqual(['Camera', 'Grip'])
  expect(computeDiff(undefined, after)).toBeUndefined()
})

it('makes an export a version and the baseline only when asked to', () => {
  const project: Project = {
    id: 'p',
    name: 'Nordlicht',
    version: 3,
    categories: [category('Camera', [item('body')])],
    temporaryGear: [],
    versionHistory: [{ id: 'v2', version: 2, createdAt: '' }],
  }
  // The state being exported keeps number 3 and goes into the history as `v3`, while work
  // continues as version 4.
  const exported = markProjectExported({
    project,
    bumpVersion: true,
    baselineEnabled: true,
    exportedAt: 'now',
  })
  expect(exported).toMatchObject({
    version: 4,
    lastExportedVersion: 3,
    lastExportedAt: 'now',
    versionHistory: [{ id: 'v2' }, { id: 'v3', version: 3, snapshot: { categories: project.categories } }],
    baseline: { version: 3 },
  })
  // A snapshot that carried the history would hold all earlier snapshots again, and grow with
  // every version.
  expect(exported.baseline?.snapshot).not.toHaveProperty('versionHistory')
  expect(computeDiff(exported.baseline?.snapshot, exported)?.summary).toEqual({
    added: 0,
    modified: 0,
    removed: 0,
  })
  // Without `bumpVersion` the number and history stay as they are, and no baseline is set even
  // though baselines are enabled.
  const printed = markProjectExported({ project, baselineEnabled: true })
  expect(printed).toMatchObject({ version: 3, versionHistory: project.versionHistory })
  expect(printed.baseline).toBeUndefined()
})

it('goes back to a version without losing what was there', () => {
  const first: Project = {
    id: 'p',
    name: 'Nordlicht',
    categories: [category('Camera', [item('body')])],
    temporaryGear: [],
    settings: { crewCallTime: '07:00', cameraPackages: [] },
  }
  // A project without a version number counts as version 1, so that is what is kept and the work
  // goes on as 2.
  const kept = withKeptVersion(first)
  expect(kept).toMatchObject({ version: 2, baseline: { version: 1 }, versionHistory: [{ id: 'v1' }] })
  const edited = { ...kept, categories: [category('Camera', [item('body'), item('lens')])] }
  // Going back to `v1` first keeps the edited state, with its lens, as `v2`.
  const back = withVersionBack(edited, kept.versionHistory?.[0]?.snapshot ?? {})
  expect(back.categories).toEqual(first.categories)
  expect(back.settings?.crewCallTime).toBe('07:00')
  expect(back.versionHistory?.map(({ id }) => id)).toEqual(['v1', 'v2'])
  expect(back.versionHistory?.[1]?.snapshot?.categories).toEqual(edited.categories)
  // What is a version already is not kept twice.
  const again = withVersionBack(back, back.versionHistory?.[1]?.snapshot ?? {})
  expect(again.versionHistory).toHaveLength(2)
  expect(again.categories).toEqual(edited.categories)
})

it('takes a version that came without prices for no change of them', () => {
  // Called without a rate, it builds the same dolly with its price fields undefined, as a snapshot
  // without prices has them.
  const dolly = (customRate?: number) => [
    category('Grip', [
      item('dolly', {
        _gearSetId: 'shared:ida:kit',
        _fromOwnedGear: false,
        _gearSetPricePerDay: customRate,
        providerAssignments: [{ id: 'a', type: 'rental', customRate }],
      }),
    ]),
  ]
  const van = (dailyRate?: number) => ({ vehicles: [{ id: 'van', type: 'Van', dailyRate }] })
  const project: Project = {
    id: 'p',
    name: 'P',
    categories: dolly(120),
    temporaryGear: [],
    projectRequirements: van(80),
  }
  const old = { categories: dolly(), projectRequirements: van() }
  // Even with prices asked for, none in the old state means that 120 is not reported as a change.
  expect(computeDiff(old, project, { withPrices: true })?.summary.modified).toBe(0)
  // Restoring the unpriced state keeps the rates that the project has now, 120 for the dolly and
  // 80 for the van.
  const { categories, projectRequirements } = withVersionBack(project, old)
  expect(categories).toEqual(project.categories)
  expect(projectRequirements).toMatchObject(van(80))
})
