/*
 * Runs the operations on owned gear against the real record store: the wear log, deletion and
 * erasure, linked parts, condition sheets, set prices and project returns. Most tests add an item,
 * change it through the public functions and read the record again. Several then take the change
 * back, to show that one step undoes everything it touched and nothing that came later.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, takeBack, updateRecord } from '@/core/records'
import { finalizeReturn, reopenReturn, setReturnCondition } from '@/data/checklists'
import { archiveCondition } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import {
  addOwnedGear,
  changeWearLog,
  deleteOwnedGear,
  eraseOwnedGear,
  restoreOwnedGear,
  updateOwnedGear,
} from '.'
import { noteProjectReturn, setConditionAfter, takeBackProjectReturn } from './returns'
import { addGearSet, countProjectsWithSet, pushGearSet } from './sets'

const find = (id = '') => getRecord(ownedGear, id)
const damage = (id: string, description = '') => ({
  id,
  date: '2026-03-01',
  severity: 'moderate' as const,
  description,
  componentId: null,
})

it('notes the same return once, and takes back only its own entries', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  changeWearLog(lens?.id ?? '', { add: [damage('r1', 'Scratch'), damage('r2')] })
  changeWearLog(lens?.id ?? '', { add: [damage('r1', 'Deep scratch')] })
  // An entry with a known id is filtered out and appended anew, so r1 now stands behind r2 instead
  // of keeping its place.
  expect(find(lens?.id)?.wear_log).toMatchObject([{ id: 'r2' }, { id: 'r1', description: 'Deep scratch' }])
  // An id that isn't in the log is passed over and doesn't keep r1 from being removed.
  changeWearLog(lens?.id ?? '', { takeBack: ['r1', 'unknown'] })
  expect(find(lens?.id)?.wear_log).toMatchObject([{ id: 'r2' }])
})

it('keeps what was typed meanwhile when a deletion is taken back', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  const changes = deleteOwnedGear([lens?.id ?? ''])
  // This edit comes after the deletion, so an undo that put back the whole earlier item would lose
  // the note.
  updateOwnedGear([lens?.id ?? ''], { notes: 'From Ida' })
  takeBack(changes)
  expect(find(lens?.id)).toMatchObject({ notes: 'From Ida' })
  expect(find(lens?.id)?.deleted_at).toBeFalsy()
  deleteOwnedGear([lens?.id ?? ''])
  restoreOwnedGear([lens?.id ?? ''])
  // Restoring writes null. The undo above is checked only for a falsy value, since the item had no
  // such field before its deletion.
  expect(find(lens?.id)?.deleted_at).toBeNull()
})

it('leaves a part by its name where the linked item is erased, and links it again when that is taken back', async () => {
  const [battery] = addOwnedGear([{ label: 'V-Mount 98' }])
  // The part is called "Battery" while its item is called "V-Mount 98", which shows that erasing
  // takes the name from the item's label.
  const linked = { id: 'p', name: 'Battery', quantity: 2, photos: [], owned_gear_id: battery?.id }
  const [camera] = addOwnedGear([{ label: 'Tarn K6', components: [linked as never] }])
  const changes = await eraseOwnedGear([battery?.id ?? ''])
  expect(find(battery?.id)).toBeUndefined()
  // Strict equality on the part: the link must be gone, while id, quantity and photos stay as they
  // were.
  expect(find(camera?.id)?.components).toEqual([{ id: 'p', name: 'V-Mount 98', quantity: 2, photos: [] }])
  takeBack(changes)
  expect(find(camera?.id)?.components).toEqual([linked])
})

it('calls a linked part as its item is called now', () => {
  const [hood] = addOwnedGear([{ label: 'Hood' }])
  const linked = { id: 'p', name: 'Hood', quantity: 1, photos: [], owned_gear_id: hood?.id }
  // Same name but no link: renaming must go by the linked id, or this part would change along with
  // the other.
  const own = { id: 'q', name: 'Hood', quantity: 1, photos: [] }
  const [monitor] = addOwnedGear([{ label: 'Skerra 7', components: [linked, own] as never }])
  const names = () => find(monitor?.id)?.components?.map(({ name }) => name)
  const changes = updateOwnedGear([hood?.id ?? ''], { label: 'Sun hood' })
  expect(names()).toEqual(['Sun hood', 'Hood'])
  // The renamed item and the part that follows it belong to one step, so taking it back resets
  // both.
  takeBack(changes)
  expect(names()).toEqual(['Hood', 'Hood'])
})

it('starts a new baseline, and keeps the sheets before it', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50', condition: 'fair' }])
  const item = find(lens?.id)
  const archived = item && archiveCondition(item, { uid: 'ida', category: 'lenses' })
  // The second archive works on the item merged with the first result. Its log entry therefore
  // starts from 'mint', the condition that the first one set, and both entries and both sheets
  // must be there.
  const again = archived && archiveCondition({ ...item, ...archived }, { uid: 'ida', category: 'lenses' })
  expect(again?.condition_log).toMatchObject([{ from: 'fair', to: 'mint' }, { from: 'mint' }])
  expect(again?.scratch_sheet_versions).toMatchObject([{ status: 'approved', markers: [] }, {}])
})

it('brings a new price of a set into projects that run, but not where the user only reads', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50', list_price_per_day: 60 }])
  const items = [{ id: lens?.id ?? '', owned_gear_id: lens?.id ?? '' }]
  const set = addGearSet({ name: 'Primes', pricing_mode: 'sum', items })
  // The row still carries the price 50, while the lens in the set now costs 60 per day.
  const row = { id: 'r', name: 'Velden 50', quantity: 1, _gearSetId: set.id, _gearSetPricePerDay: 50 }
  // Three projects with the same row: one that may change, one that is shared for reading only,
  // and one that is archived. Only the first counts and gets 60.
  for (const [id, fields] of Object.entries({ mine: {}, theirs: {}, over: { archived: true } })) {
    addRecord(projects, {
      id,
      name: id,
      temporaryGear: [],
      ...fields,
      categories: [{ id: `c-${id}`, name: '', items: [row] }],
    })
  }
  addRecord(sharedProjects, { id: 'theirs', role: 'viewer' } as never)
  expect(countProjectsWithSet(set.id)).toBe(1)
  pushGearSet(set.id)
  const prices = ['mine', 'theirs', 'over'].map(
    (id) => getRecord(projects, id)?.categories[0]?.items[0]?._gearSetPricePerDay,
  )
  expect(prices).toEqual([60, 50, 50])
})

it('notes a dent of a project once, with its new condition, and takes both back', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50', condition: 'good' }])
  const id = lens?.id ?? ''
  const damage = [{ gearId: id, condition: 'missing' as const }]
  const project = { id: 'p', name: 'Kaltes Ufer' }
  noteProjectReturn(project, damage)
  // Noting the same return twice must leave a single entry, as the log below is compared by length
  // too.
  noteProjectReturn(project, damage)
  setConditionAfter('p', [{ gearId: id, to: 'damaged', isLost: true }])
  expect(find(id)).toMatchObject({ condition: 'damaged', status: 'lost', condition_log: [{ from: 'good' }] })
  expect(find(id)?.wear_log).toMatchObject([{ severity: 'severe', description: 'Kaltes Ufer' }])
  // One call has to undo what came from two: the log entry, and the condition, its log and the
  // lost status set after it.
  takeBackProjectReturn('p', damage)
  expect(find(id)).toMatchObject({ condition: 'good', status: 'available', condition_log: [], wear_log: [] })
})

it('keeps the day on which damage was found, however late and often the return is finalized', () => {
  vi.useFakeTimers({ now: new Date('2027-03-01T18:00:00Z') })
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  const id = lens?.id ?? ''
  const found = [{ gearId: id, condition: 'damaged' as const }]
  // The damage is ticked while the clock stands at 1 March, and that moment has to outlast both
  // later rounds.
  let owned = setReturnCondition(null, id, 'damaged')
  addRecord(projects, { id: 'late', name: 'Ufer', categories: [], temporaryGear: [] } as never)
  for (const day of ['2027-03-03', '2027-03-05']) {
    vi.setSystemTime(new Date(`${day}T09:00:00Z`))
    owned = finalizeReturn(setReturnCondition(reopenReturn(owned), id, 'damaged', undefined, 1))
    // The note receives only an id and a name, so the finalized list is put into the project's
    // record before it is made.
    updateRecord(projects, 'late', { returnLists: { owned } })
    noteProjectReturn({ id: 'late', name: 'Ufer' }, found)
    expect(find(id)?.wear_log).toMatchObject([{ date: '2027-03-01T18:00:00.000Z' }])
    // Without this, the second round would find the old entry, and its date would prove nothing
    // about the new one.
    takeBackProjectReturn('late', found)
  }
  vi.useRealTimers()
})
