/*
 * Follows needed gear onto a project's list and off it again. The lookup by device or name decides
 * whether a need is new, already met or calls for a higher quantity; receipts and planned
 * quantities then record how much may be taken back. Gear for single days goes through the same
 * lookup, but on dated cards. Projects are never changed in place, so the tests can compare before
 * and after.
 */
import { expect, it } from 'vitest'
import type { Project } from '@/types'
import {
  addLightsToGearList,
  addShotEquipmentToGearList,
  addShotEquipmentToTemporaryGear,
  findOnGearList,
  gearListIndexOf,
  releasePlannedGear,
  undoGearListReceipt,
} from './gearListIndex'

const item = (id: string, name: string, quantity = 1, deviceLibraryItemId?: string) => ({
  id,
  name,
  quantity,
  deviceLibraryItemId,
})
/**
 * The two spaces in the default name are deliberate input: the lookup folds white space and case,
 * so "Fresnel 1 kW" still finds this row.
 */
const project = (
  items = [item('i', 'Fresnel  1 kW', 3)],
  temporary = [] as ReturnType<typeof item>[],
): Project => ({
  id: 'p',
  name: 'p',
  categories: [{ id: 'c', name: 'Grip', items }],
  temporaryGear: temporary.length ? [{ id: 't', name: 'Temp Camera', items: temporary }] : [],
})

it('finds a device by its link, then by a name that somebody typed', () => {
  const index = gearListIndexOf(
    project([item('i', 'Fresnel 1 kW'), item('j', 'Own', 2, 'dome')], [item('k', 'Jib')]),
  )
  // The linked row is called "Own", so only the device id can lead to it.
  expect(findOnGearList(index, { deviceId: 'dome', name: 'Dome' })).toMatchObject({ lane: 'id', quantity: 2 })
  expect(findOnGearList(index, { name: 'fresnel 1 KW' })).toMatchObject({ lane: 'name', itemId: 'i' })
  expect(findOnGearList(index, { name: 'Jib' })?.scope).toBe('temporary')
  expect(findOnGearList(index, { name: 'Crane' })).toBeNull()
})

it('raises a quantity only where that is wanted, and takes back just what it did', () => {
  const lights = [{ name: 'Fresnel 1 kW', qty: 4 }, { name: 'Dome' }, { name: 'Dome' }]
  expect(addLightsToGearList(project(), lights.slice(0, 1))).toBeNull()
  // The index is rebuilt for each light, so the second Dome finds the row that the first one made
  // and adds nothing.
  const receipt = addLightsToGearList(project(), lights, { raiseQuantity: true })
  expect(receipt?.raised).toMatchObject([{ from: 3, to: 4 }])
  expect(receipt?.added).toMatchObject([{ name: 'Dome', quantity: 1 }])
  const after = receipt?.project as Project
  expect(undoGearListReceipt(after, receipt)).toEqual(project())
  const edited = { ...after, categories: after.categories.map((entry) => ({ ...entry, notes: 'x' })) }
  // A quantity of 6 is no longer the 4 that the receipt wrote, so undoing leaves it. The Dome row
  // still goes, but the note keeps its emptied category.
  edited.categories[0] = { id: 'c', name: 'Grip', notes: '', items: [item('i', 'Fresnel 1 kW', 6)] }
  const undone = undoGearListReceipt(edited, receipt)
  expect(undone?.categories.map(({ items }) => items.map(({ quantity }) => quantity))).toEqual([[6], []])
})

it('lets go of what lamps on plans ordered, and keeps what a person listed', () => {
  const options = { raiseQuantity: true, isPlanned: true }
  const lights = [{ name: 'Fresnel 1 kW', qty: 5 }, { name: 'Dome' }]
  // The Fresnel goes from 3 to 5 with 2 of them planned; the Dome is planned entirely, in a
  // category marked as made for the plan.
  const planned = addLightsToGearList(project(), lights, options)?.project as Project
  const quantities = (of: Project) => of.categories.map(({ items }) => items.map(({ quantity }) => quantity))
  const release = (qty: number) =>
    releasePlannedGear(
      planned,
      lights.map(({ name }) => ({ name, qty })),
    )
  // At a need of 4, one of the two planned Fresnels goes, and the single Dome is below the need.
  // At 0 just the 2 planned ones go, leaving the 3 that were listed, and the Dome takes its
  // category along.
  expect(quantities(release(4))).toEqual([[4], [1]])
  expect(quantities(release(0))).toEqual([[3]])
  const own = planned.categories.map((category) => ({ ...category, notes: 'Rent from Kranich' }))
  expect(
    releasePlannedGear({ ...planned, categories: own }, [{ name: 'Dome', qty: 0 }]).categories,
  ).toHaveLength(2)
  // A row without a planned quantity has nothing to release, even at a need of 0.
  expect(releasePlannedGear(project(), [{ name: 'Fresnel 1 kW', qty: 0 }])).toEqual(project())
})

it('puts the equipment of a shot on the list once, and as often as it needs', () => {
  const added = addShotEquipmentToGearList(project(), [{ name: 'Dome' }, { name: 'fresnel 1 kW' }])
  expect(added?.categories.at(-1)).toMatchObject({ name: 'Camera', items: [{ name: 'Dome', quantity: 1 }] })
  // One Dome is listed and one is wanted, so there is no change to return; only a need of 2 raises
  // the row.
  expect(addShotEquipmentToGearList(added, [{ name: 'Dome' }])).toBeNull()
  const more = addShotEquipmentToGearList(added, [{ name: 'Dome', qty: 2 }])
  expect(more?.categories.at(-1)?.items).toMatchObject([{ quantity: 2 }])
})

it('puts the equipment of a shot on the days that need it', () => {
  const add = (to: Project, date: string) =>
    addShotEquipmentToTemporaryGear(to, [{ name: `Lens ${date}` }], date) as Project
  // The later day comes first here, so the card begins as 14 to 14 and must grow backwards to
  // start on the 12th.
  const range = add(add(project(), '2025-06-14'), '2025-06-12')
  expect(range.temporaryGear).toMatchObject([{ startDate: '2025-06-12', endDate: '2025-06-14' }])
  expect(range.temporaryGear[0]?.items[0]).toMatchObject({ details: 'For 2025-06-14' })
  const again = (date: string) =>
    addShotEquipmentToTemporaryGear(range, [{ name: 'Lens 2025-06-14' }], date)?.temporaryGear
  // The 13th lies within the card, which already holds the lens. The 16th does not, so the card's
  // end moves there, and the lens it holds is not added twice.
  expect(again('2025-06-13')).toBeUndefined()
  expect(again('2025-06-16')).toMatchObject([{ endDate: '2025-06-16', items: [{}, {}] }])

  const days = { dateMode: 'range', startDate: '2025-06-02', endDate: '2025-06-02' } as const
  const craneDay = { id: 't', name: 'Crane day', notes: '', items: [item('k', 'Crane', 1)], ...days }
  const both = addShotEquipmentToTemporaryGear(
    { ...project(), temporaryGear: [craneDay] },
    [{ name: 'Crane' }],
    '2025-06-20',
  )
  // The crane is listed for the 2nd only. Its card keeps its dates, and the 20th gets a card of
  // its own with another crane.
  expect(both?.temporaryGear).toMatchObject([
    craneDay,
    { startDate: '2025-06-20', items: [{ name: 'Crane' }] },
  ])
})
