import { expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { offloads } from '@/data/records/offloads'
import { manyCopiedCards } from '../../../test/copiedCards'
import { getRecord } from '../records'
import { replaceAppState } from '../state'
import { cardOfCopy, findShootingDay, getOffloads, updateOffload, updateShootingDay } from '.'
import { bindCopies } from './bindCopies'
import { applyRemoteOffload } from './remoteTransfers'

const dayId = '2026-01-01'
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

it('goes on by the label where no card had it', () => {
  replaceAppState({ ...createEmptyState(), ...manyCopiedCards(1, 1) })
  relabel('A007')
  expect(bindCopies()).toEqual([])
  relabel('A001')
  expect(updateOffload('copy-A001', { status: 'failed' })).toBe(getRecord(offloads, 'copy-A001'))
  expect([bindCopies(), labelNow()]).toEqual([[], 'A001'])
})
