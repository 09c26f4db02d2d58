/*
 * Checks file names, report contents, the way from a stored day to a draft and back, card labels
 * and sizes in words. The inputs are small partial records, built by two helpers and cast to the
 * full types, so each test states just the fields it depends on.
 */
import { expect, it } from 'vitest'
import type { ShootingDay } from '../records/shootingDays'
import {
  buildSdrFilename,
  draftToShootingDayPatch,
  formatGigabytes,
  reportFileName,
  sessionToSdrInput,
  shootingDayToDraft,
  slugifyForFilename,
  withLabel,
  withLetter,
} from '.'

/**
 * The given fields come last and replace these defaults, so a bare call is a camera card of camera
 * A.
 */
const card = (fields: object) => ({
  id: 'one',
  kind: 'camera',
  cameraLetter: 'A',
  cardLabel: 'A001',
  ...fields,
})
const dayOf = (fields: object) => ({ id: 'day', date: '2026-07-11', ...fields }) as unknown as ShootingDay

// In the second row 66 characters are cut to 60, the trailing underscore goes, and the one before
// the date takes its place. 30 February fails because Date rolls it over into March.
it.each([
  [{ projectName: 'Crème Brûlée', date: '2026-07-11' }, 'Creme_Brulee_260711_SDR.pdf'],
  [{ projectName: 'Nacht '.repeat(11), date: '260711' }, `${'Nacht_'.repeat(10)}260711_SDR.pdf`],
  [{ date: '2026-07-11', sessionUUID: '0b5d27cc-1d41' }, 'Session_260711_0b5d27cc_SDR.pdf'],
  [{ projectName: 'Night', date: '11.07.2026' }, 'date must be a YYMMDD or YYYY-MM-DD string'],
  [{ projectName: 'Night', date: '260230' }, 'date must be a YYMMDD or YYYY-MM-DD string'],
  [{ projectName: '!?', date: '260711' }, 'projectName slugifies to empty'],
  [{ date: '260711' }, 'sessionUUID is required'],
])('names the file of %j', (input, expected) => {
  // The expected text serves both cases: with the ending it is the whole name, otherwise a part of
  // the error's message.
  if (expected.endsWith('.pdf')) expect(buildSdrFilename(input)).toBe(expected)
  else expect(() => buildSdrFilename(input)).toThrow(expected)
})

it('always finds a name for the page, and none that a system keeps for itself', () => {
  expect(reportFileName({ projectName: 'Ночь', date: '2026-07-11', id: 'abc' })).toBe(
    'Session_260711_abc_SDR',
  )
  expect(slugifyForFilename("Müller's Film_Day--1")).toBe('mullers_film_day_1')
  expect(slugifyForFilename('nul')).toBe('nul_file')
  expect(slugifyForFilename('東京', { fallback: 'report' })).toBe('report')
  // The cut at three leaves "ab_", and the underscore at its end is trimmed after it.
  expect(slugifyForFilename('ab_cd', { maxLength: 3 })).toBe('ab')
})

it('lists each card under its camera, however its letter is written', () => {
  const cards = [
    card({ cameraLetter: 'b', sizeGb: 'much' }),
    card({ cameraLetter: 'C' }),
    card({ kind: 'sound' }),
  ]
  // Camera B gets the card marked "b", D stays empty, and the card of C is in neither. The empty
  // override lets the production's sound mixer through.
  const day = dayOf({ cameraPackages: [{ letter: 'B' }, { letter: 'D' }], cards, soundMixerNameOverride: '' })
  const report = sessionToSdrInput(day, { name: 'Night', soundMixerName: 'Imre' } as never)
  expect(report.cameras.map((camera) => camera.cards.map(({ reel, sizeGb }) => [reel, sizeGb]))).toEqual([
    [['A001', null]],
    [],
  ])
  expect(report).toMatchObject({ projectName: 'Night', crew: { soundMixer: 'Imre' }, sound: null })
  expect(sessionToSdrInput(null)).toMatchObject({ id: '', cameras: [], shootDay: null })
})

it('gives cameras without a letter the next free one, so that no cards of others become theirs', () => {
  const cameraPackages = [
    { id: '1', letter: 'a', name: 'Body' },
    { id: '2', letter: ' ', name: '' },
  ]
  const cards = [
    card({ cardLabel: ' ', reelNumber: 12 }),
    card({ kind: 'sound', cameraLetter: null, cardLabel: '' }),
  ]
  // An empty unit is saved as null, and the patch carries no date, so saving it can't move the
  // day.
  const patch = draftToShootingDayPatch(shootingDayToDraft(dayOf({ cameraPackages, cards, unit: '' })))
  expect(patch.cameraPackages).toMatchObject([{ letter: 'A' }, { letter: 'B', name: 'B' }])
  // A blank label is made up from the camera's letter and the reel, A and 12; the sound card,
  // which has no letter, gets X1.
  expect(patch.cards.map(({ cardLabel }) => cardLabel)).toEqual(['A12', 'X1'])
  expect(patch).toMatchObject({ unit: null, notes: null })
  expect(patch).not.toHaveProperty('date')
})

it('counts reels on from what stands on the card, and moves cards with their camera', () => {
  const first = card({ reelNumber: 1 }) as never
  // The invisible character is dropped before the digits are read, so 033 gives reel 33. "Spare"
  // has no digits and keeps reel 1.
  expect(withLabel(first, 'A0\u200b33')).toMatchObject({
    cardLabel: 'A033',
    reelNumber: 33,
    reelOverridden: true,
  })
  expect(withLabel(first, 'Spare')).toMatchObject({ cardLabel: 'Spare', reelNumber: 1 })
  const camera = { id: '1', letter: 'A', name: 'Body' }
  // The card follows its camera to C, but its label stays A001.
  const { cards } = withLetter({ cameraPackages: [camera], cards: [first] }, camera, 'C')
  expect(cards).toMatchObject([{ cameraLetter: 'C', cardLabel: 'A001' }])
})

it.each([
  ['A007R1AB', 7],
  ['A_0007_1ABC', 7],
  ['A007C0001', 7],
  ['Card 7', 7],
  ['1TB', 1],
])('knows the reel of a card that says %s', (label, reelNumber) => {
  // The card starts at reel 1, so a 7 can only come from the label. In A007C0001 the first number
  // counts, not the last.
  expect(withLabel(card({ reelNumber: 1 }) as never, label).reelNumber).toBe(reelNumber)
})

it.each([
  [0, '0 GB'],
  [0.016, '16 MB'],
  [0.4, '0.4 GB'],
  [896.2, '896 GB'],
  [999.7, '1 TB'],
  [1343, '1.34 TB'],
])('writes %s gigabytes as %s', (size, text) => {
  // Rounding comes before the choice of unit: 999.7 would read 1000 GB and so becomes 1 TB.
  expect(formatGigabytes(size)).toBe(text)
})
