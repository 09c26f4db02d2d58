/*
 * Holds the camera sums to their edges: stacks of diopters, places for them, the lens behind them,
 * shims and typed running times. Bad input is answered in three ways, and callers depend on which:
 * an `error` or `code` in the result, a thrown error, or undefined. The tests share no changing
 * state, so they can run in any order.
 */
import { expect, it } from 'vitest'
import {
  computeCloseFocus,
  computeDiopterResult,
  computeShimRecommendation,
  type DiopterLensState,
  planShimKit,
  readRunningTime,
  resolveDiopterLens,
  suggestDiopterPositions,
  traceDiopterChain,
  validateDiopterStack,
} from '.'

const stack = (...at: number[]) => at.map((sensorDistanceMm) => ({ strength: 1, sensorDistanceMm }))
const lens = { focalLengthMm: 50, mfdMm: 450 }

it('says why a stack of diopters can not be', () => {
  // The cast lets malformed diopters past the type checker, so that the checks at run time are
  // what answers.
  const error = (diopters: object[]) => computeDiopterResult({ ...lens, diopters: diopters as never })
  expect(error([{ strength: 0, sensorDistanceMm: 150 }])).toEqual({
    error: 'diopter[0].strength must be a positive finite number (1/m)',
  })
  expect(error([...stack(150), { strength: 1 }])).toEqual({
    error: 'diopter[1].sensorDistanceMm must be a positive finite number (mm)',
  })
  expect(error([null as never])).toEqual({ error: 'diopter[0] must be an object' })
  // 40 was given second yet is reported as `diopter[0]`: the index counts from the sensor, after
  // sorting. The lens stands at 225 − √(225² − 450 × 50) ≈ 57.29 mm.
  expect(error(stack(150, 40))).toEqual({
    error:
      'diopter[0] at 40 mm is at or behind the lens (57.29 mm). A diopter must be physically in front of the camera lens.',
  })
  expect(error(stack(460))).toEqual({ error: expect.stringMatching(/^Configuration not focusable — /) })
  expect(() => traceDiopterChain(stack(150), 1150)).not.toThrow()
  expect(() => traceDiopterChain(stack(150), 150)).toThrow('telescopic configuration')
  expect(() => computeCloseFocus({ focalLengthMm: 50, mfdMm: 0 })).toThrow('mfdMm must be')
  const given = stack(170, 160)
  // Sorting must work on a copy: the caller's array keeps its order.
  expect(validateDiopterStack(given, 57)).toEqual(stack(160, 170))
  expect(given).toEqual(stack(170, 160))
})

it('takes diopters on the front of a long zoom, which is shorter than its focal length lets expect', () => {
  const zoom = { focalLengthMm: 250, mfdMm: 1200, diopters: stack(327) }
  // By the thin-lens sum this zoom would stand at 600 − √(600² − 1200 × 250) ≈ 355 mm, behind
  // which 327 falls. A given front of 322 replaces that estimate. The far subject is then 327 +
  // 1000, one focal length of a 1/m diopter.
  expect(computeDiopterResult(zoom)).toHaveProperty('error')
  expect(computeDiopterResult({ ...zoom, lensFrontMm: 322 })).toMatchObject({
    far: { subjectFromSensorMm: 1327 },
  })
  expect(computeDiopterResult({ ...zoom, diopters: stack(300), lensFrontMm: 322 })).toHaveProperty('error')
})

it('proposes places in front of the lens', () => {
  const places = (diopterCount: number) =>
    suggestDiopterPositions({ flangeFocalDistanceMm: 52, lensLengthMm: 100, diopterCount })
  // 52 + 100 puts the front at 152; the places begin 5 mm before it and go on in steps of 6.
  expect(places(3)).toEqual([157, 163, 169])
  expect(places(0)).toEqual([])
  expect(() => places(2.5)).toThrow('diopterCount must be a non-negative integer')
})

it('takes a lens from the catalogue or from what is typed', () => {
  const state: DiopterLensState = {
    manualMode: false,
    lensId: 'a',
    manualFocalMm: 0,
    manualMfdMeters: 0.45,
    mount: null,
    lensLengthMm: 0,
  }
  const lenses = [{ id: 'a', name: 'Prime', focalLengthMm: 135, minFocusMeters: 1.2, mountKey: 'LPL' }]
  expect(resolveDiopterLens(state, lenses)).toMatchObject({
    mfdMm: 1200,
    mount: 'LPL',
    flangeFocalDistanceMm: 44,
    lensLengthMm: 155,
    isCatalog: true,
  })
  expect(resolveDiopterLens(state, [])).toMatchObject({ mfdMm: null, awaitingLensSelection: true })
  // Manual mode wins over the `lensId` still set, and a typed 0 counts as not given.
  expect(resolveDiopterLens({ ...state, manualMode: true }, lenses)).toMatchObject({
    focalLengthMm: null,
    mfdMm: 450,
    mount: 'PL',
    lensLengthMm: 100,
    awaitingLensSelection: false,
  })
})

it('refuses charts and readings that can not be, and counts shims in whole hundredths', () => {
  const code = (
    focalLengthMm: number | null,
    chartDistanceMm: number | null,
    scaleReadingMm: number | null,
  ) => {
    const advice = computeShimRecommendation({ focalLengthMm, chartDistanceMm, scaleReadingMm })
    return advice.ok ? 'ok' : advice.code
  }
  expect([code(50, 2000, 0), code(null, 2000, 2000), code(-50, 2000, 2000)]).toEqual(
    new Array(3).fill('missingInputs'),
  )
  expect(code(50, 199, 2000)).toBe('chartTooClose')
  // Exactly four focal lengths still pass: the root becomes 0 and the image lies at 100 mm.
  expect(code(50, 200, 2000)).toBe('ok')
  expect(code(50, 2000, 199)).toBe('scaleTooClose')
  const total = (error: number) =>
    planShimKit(error).map(({ thicknessMm, count }) => `${count} × ${thicknessMm}`)
  expect(total(0.07)).toEqual(['1 × 0.05', '1 × 0.02'])
  // 0.29 * 100 is a hair under 29 in floating point; cutting it off instead of rounding would lose
  // a hundredth.
  expect(total(0.29)).toEqual(['1 × 0.2', '1 × 0.05', '2 × 0.02'])
  expect(total(0.004)).toEqual([])
})

it('reads running times', () => {
  // A lone number is minutes, so "5,5" gives 330, while "0:90" shows that seconds may exceed 59.
  expect(['5:55', '1:02:05', '5,5', '0:90', '1:2:3:4', '5:', 'x'].map(readRunningTime)).toEqual([
    355,
    3725,
    330,
    90,
    undefined,
    undefined,
    undefined,
  ])
})
