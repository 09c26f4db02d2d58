/*
 * Pins down how temporary gear is folded into cards, how a card is copied for another period, and
 * how the camera slots of a merged row are dealt out again.
 */
import { expect, it } from 'vitest'
import { distributeCameraSlots, duplicateTempGearCategory, groupTemporaryGearByCard } from './temporaryGear'

it('folds the categories of one package into a card at the place of the first', () => {
  const category = (id: string, packageCardId?: string) => ({
    id,
    name: id,
    items: [],
    ...(packageCardId && { packageCardId, startDate: id }),
  })
  const blocks = groupTemporaryGearByCard([
    category('X'),
    category('Camera', 'c1'),
    null,
    category('Y'),
    category('Monitoring', 'c1'),
  ])
  // Each category has its own id as startDate, so 'Camera' shows that the card takes its dates
  // from the first member.
  expect(blocks).toMatchObject([
    { kind: 'standalone', category: { id: 'X' } },
    {
      kind: 'package-card',
      dateMode: 'range',
      startDate: 'Camera',
      categories: [{ id: 'Camera' }, { id: 'Monitoring' }],
    },
    { kind: 'standalone', category: { id: 'Y' } },
  ])
  expect(groupTemporaryGearByCard('nothing')).toEqual([])
})

it('copies a card as one of the user, with gear sets of its own', () => {
  const row = (id: string, _gearSetId: string) => ({
    id,
    _gearSetId,
    source: 'camera-package',
    _ttSyncKey: 'k',
  })
  const card = {
    name: 'Drone',
    packageCardId: 'c1',
    startDate: '2026-01-01',
    items: [row('1', 'S'), row('2', 'S'), row('3', 'T')],
  }
  const copy = duplicateTempGearCategory(card, {
    dateMode: 'specific',
    specificDates: ['2026-05-03', '2026-05-01'],
  })
  expect(copy).toMatchObject({
    name: 'Drone (Copy)',
    dateMode: 'specific',
    startDate: '',
    specificDates: ['2026-05-01', '2026-05-03'],
  })
  expect(copy).not.toHaveProperty('packageCardId')
  const [first, second, third] = copy?.items ?? []
  expect(first?._gearSetId).toBe(second?._gearSetId)
  // Four distinct ids mean that both sets got new ones and were not merged into one.
  expect(new Set(['S', 'T', first?._gearSetId, third?._gearSetId]).size).toBe(4)
  // Object.keys also counts keys set to undefined, so source and _ttSyncKey have to be gone from
  // the copy, not just emptied.
  expect(Object.keys(first ?? {}).sort()).toEqual(['_gearSetId', 'id'])
})

it('gives each row behind a merged one the slots of its units', () => {
  // 'a' takes slots 0 and 1, the row without id takes none despite its quantity, 'b' is cut to 2
  // units and takes slots 2 and 3, and 'c' counts as one unit. Null and slots past the end become
  // ''.
  const rows = [{ id: 'a', quantity: 2 }, { quantity: 4 }, { id: 'b', quantity: 2.9 }, { id: 'c' }]
  expect(distributeCameraSlots(['A Cam', null, 'B Cam'], rows)).toEqual([
    { id: 'a', cameraAssignments: ['A Cam', ''] },
    { id: 'b', cameraAssignments: ['B Cam', ''] },
    { id: 'c', cameraAssignments: [''] },
  ])
})
