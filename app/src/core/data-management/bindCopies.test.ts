/*
 * Checks how copies are tied to the cards of a shooting day, so that a corrected label does not
 * lose them. Each test first replaces the whole app state, since the helpers read and change that
 * one shared state. The usual path is to bind the copies, relabel the cards, and then ask through
 * the copy which card it finds. The later tests hand cards to another application, and look at the
 * folders and the report that follow from it.
 */
import { expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { buildDayFolders } from '@/data/folder-templates'
import { type Offload, offloads } from '@/data/records/offloads'
import { manyCopiedCards } from '../../../test/copiedCards'
import { getRecord } from '../records'
import { replaceAppState } from '../state'
import {
  cardOfCopy,
  collectShootingReport,
  copiedFolders,
  findShootingDay,
  getOffloads,
  handOffCard,
  updateOffload,
  updateShootingDay,
} from '.'
import { bindCopies } from './bindCopies'
import { applyRemoteOffload } from './remoteTransfers'

const dayId = '2026-01-01'
/**
 * Gives every card of the day the same label, so with two cards they end up sharing it.
 */
const relabel = (label: string) =>
  updateShootingDay(dayId, (day) => ({
    ...day,
    cards: day.cards.map((card) => ({ ...card, cardLabel: label })),
  }))
const copy = () => getOffloads(`copied-${dayId}`)[0]
const labelNow = () => {
  const found = copy()
  return found && cardOfCopy(found, findShootingDay(dayId)).cardLabel
}

// The day is left out at first: a copy without its day must stay unbound, or it could not be bound
// once the day arrives. The message stamped "T01" sorts after the copy's own time, and is taken
// only because binding did not move that time. It names no card, and the binding stays. The last
// message is older again: its card is taken, its status is not.
it('binds a copy that knows its card by the label alone, without seeming newer than its maker', () => {
  const state = manyCopiedCards(1, 1)
  replaceAppState({ ...createEmptyState(), ...state, shootingDays: [] })
  expect(bindCopies()).toEqual([])
  replaceAppState({ ...createEmptyState(), ...state })
  expect(bindCopies()).toEqual(['copy-A001'])
  relabel('A007')
  expect(labelNow()).toBe('A007')
  const [sent] = state.offloads
  if (!sent) throw new Error('One card was copied')
  applyRemoteOffload({ ...sent, status: 'failed', updatedAt: `${sent.updatedAt}T01` })
  expect(copy()).toMatchObject({ status: 'failed', cardId: 'A001' })
  applyRemoteOffload({ ...sent, cardId: 'other' })
  expect(copy()).toMatchObject({ status: 'failed', cardId: 'other' })
})

// With every card called A007, the copy gets a cardId of null rather than undefined. So it is not
// bound later either, when A001 is back, and is found by its label instead.
it('goes on by the label where no card had it', () => {
  replaceAppState({ ...createEmptyState(), ...manyCopiedCards(1, 1) })
  relabel('A007')
  expect(bindCopies()).toEqual([])
  relabel('A001')
  expect(updateOffload('copy-A001', { status: 'failed' })).toBe(getRecord(offloads, 'copy-A001'))
  expect([bindCopies(), labelNow()]).toEqual([[], 'A001'])
})

it('binds what another application has copied to the card that it was given, also when that is called otherwise by then', () => {
  const state = manyCopiedCards(1, 2)
  const [copied] = state.offloads
  const id = 'offshoot-1'
  // The copy begins at 10:05, after the first card was given at 10:00 and before the second at
  // 12:00. The second is therefore ruled out, although a search by the present label would pick
  // it.
  const handedOff = { label: 'A001', at: '2026-01-01T10:00:00Z' }
  const labels = [
    { cardLabel: 'A007', handedOff },
    // Given later, under the label that has moved on to it, and not copied yet.
    { cardLabel: 'A001', handedOff: { ...handedOff, at: '2026-01-01T12:00:00Z' } },
  ]
  const shootingDays = state.shootingDays.map((day) => ({
    ...day,
    cards: day.cards.map((card, index) => ({ ...card, ...labels[index] })),
  }))
  const told = { ...copied, id, createdAt: '2026-01-01T10:05:00+00:00' } as Offload
  replaceAppState({ ...createEmptyState(), ...state, shootingDays, offloads: [told] })
  bindCopies()
  expect(getRecord(offloads, id)).toMatchObject({ cardLabel: 'A001', cardId: 'A001' })
  expect(labelNow()).toBe('A007')
})

it('gives another application a label and a folder that no other card has there, also after its label was corrected', () => {
  const { offloads: copies, ...state } = manyCopiedCards(1, 2)
  replaceAppState({ ...createEmptyState(), ...state })
  const handOff = (index: number) => {
    const day = findShootingDay(dayId)
    const card = day?.cards[index]
    const folders = day && buildDayFolders([], day, 'Night', copiedFolders(day, [day]))
    return day && card && handOffCard(day, card, folders?.ok ? folders.folderOf.get(card.id) : undefined)
  }
  // Handing the same card off again repeats its label instead of counting up.
  expect([handOff(0), handOff(1), handOff(0)]).toEqual(['A001', 'A002', 'A001'])
  relabel('A001')
  expect(handOff(1)).toBe('A001 2')
  const [first] = copies
  if (!first) throw new Error('One card was copied')
  applyRemoteOffload({ ...first, id: 'offshoot-1', cardId: 'A001' })
  const day = findShootingDay(dayId)
  if (!day) throw new Error('There is a day')
  const place = { cardLabel: 'A001', reelNumber: 1, folder: ['A001'] }
  // Only the first card has a copy, so only it has a place of its own. Both folders count as
  // taken, because the second was given away even though nothing tells of a copy yet.
  expect(copiedFolders(day, [day])).toEqual({ own: { A001: place }, taken: [['A001'], ['A001_2']] })

  // Removed from the list, its copy goes on under that label.
  updateShootingDay(dayId, { cards: day.cards.slice(1) })
  expect(handOff(0)).toBe('A001 2')
})

it('says in the report which folder has which card, once a label was corrected after the copy', () => {
  replaceAppState({ ...createEmptyState(), ...manyCopiedCards(1, 2) })
  bindCopies()
  const sources = () => {
    const day = findShootingDay(dayId)
    const cards = day && collectShootingReport(day).data.session.cameras[0]?.cards
    return cards?.map(({ reel, sourcePath }) => [reel, sourcePath].join(' '))
  }
  expect(sources()).toEqual(['A001 ', 'A002 '])
  // Moves the labels on by one, so the first card now has the label under which the second was
  // copied. Matching by label would give it the wrong folder; the ids bound before keep A002 with
  // folder A001.
  updateShootingDay(dayId, (day) => ({
    ...day,
    cards: day.cards.map((card, index) => ({ ...card, cardLabel: ['A002', 'A003'][index] ?? '' })),
  }))
  expect(sources()).toEqual(['A002 A001', 'A003 A002'])
})
