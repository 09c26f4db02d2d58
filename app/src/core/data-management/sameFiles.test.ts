import { expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import type { Offload } from '@/data/records/offloads'
import { manyCopiedCards } from '../../../test/copiedCards'
import { getAppState, replaceAppState } from '../state'
import { findOtherCard } from '.'

const state = manyCopiedCards(1, 2)
const [day] = state.shootingDays
const sizes: Record<string, number> = { A001: 100, A002: 200 }
const start = (change: Partial<Offload> = {}) =>
  replaceAppState({
    ...createEmptyState(),
    ...state,
    offloads: state.offloads.map((offload) => ({
      ...offload,
      createdAt: new Date().toISOString(),
      totalBytes: sizes[offload.cardLabel] ?? 0,
      ...(offload.cardLabel === 'A001' && change),
    })),
  })
const findFor = (cardLabel: string, survey: { bytes: number; earlierCopies?: string[] }) =>
  findOtherCard({ files: 1, ...survey }, { id: cardLabel, kind: 'camera', cardLabel }, day ?? { id: '' })
    ?.cardLabel

it.each([
  ['copied here, by its files', 'A003', { bytes: 101, earlierCopies: ['copy-A001'] }, 'A001'],
  ['copied elsewhere, by its size', 'A003', { bytes: 100, earlierCopies: [] }, 'A001'],
  [
    'on another drive now, with its own name',
    'a001',
    { bytes: 100, earlierCopies: ['copy-A001'] },
    undefined,
  ],
  ['that is new', 'A003', { bytes: 101, earlierCopies: [] }, undefined],
])('knows a card in the reader %s', (_case, label, survey, expected) => {
  start()
  expect(findFor(label, survey)).toBe(expected)
})

it('asks again for a card that only has the files of another one', () => {
  start({ verificationIssues: [{ kind: 'same-files', path: 'A002' }] })
  expect(findFor('A001', { bytes: 200 })).toBe('A002')
  expect(findFor('A003', { bytes: 100 })).toBeUndefined()
})

it('forgets a copy of the wrong card once the right one was copied after it', () => {
  start()
  const { offloads, ...rest } = getAppState()
  const again = offloads.filter(({ cardLabel }) => cardLabel === 'A001')
  const later = new Date(Date.now() + 1000).toISOString()
  const right = again.map((offload) => ({ ...offload, id: 'right', totalBytes: 70, createdAt: later }))
  replaceAppState({ ...rest, offloads: [...offloads, ...right] })
  expect(findFor('A003', { bytes: 100, earlierCopies: ['copy-A001'] })).toBeUndefined()
  expect(findFor('A003', { bytes: 70 })).toBe('A001')
})
