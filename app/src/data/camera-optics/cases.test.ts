// These figures were worked out beside the code: rays followed through thin lenses until they met on the sensor, and
// film counted in fractions.
import { expect, it } from 'vitest'
import {
  calculateImageCircle,
  computeDiopterResult,
  computeShimRecommendation,
  type FilmId,
  type FilmMeasure,
  filmFormats,
  filmLength,
  rateCoverage,
  roundDown,
  runningTime,
} from '.'

const endless = Number.POSITIVE_INFINITY

// Lengths are in mm. `close` and `far` count from the sensor, `fromGlass` from the front diopter
// or, without one, from the lens; ratios are the n of 1:n. In the second row the diopter at 150
// sees the lens focused 300 mm ahead: 1 / (1/1000 + 1/300) = 230.77 from the glass, 380.77 from
// the sensor. Focused on infinity, it is sharp 1000 mm ahead, at 1150.
it.each<
  [
    focal: number,
    closest: number,
    stack: [strength: number, at: number][],
    close: number,
    far: number,
    fromGlass: [number, number],
    ratio: number,
    alone: number,
  ]
>([
  [50, 450, [], 450, endless, [392.71, endless], 6.854, 6.854],
  [50, 450, [[1, 150]], 380.77, 1150, [230.77, 1000], 5.272, 6.854],
  // The weakest diopter still brings the subject nearer.
  [50, 450, [[0.25, 150]], 429.07, 4150, [279.07, 4000], 6.376, 6.854],
  [100, 700, [[2, 157]], 417.31, 657, [260.31, 500], 2.297, 4.791],
  [
    35,
    350,
    [
      [1, 163],
      [0.5, 157],
    ],
    308.31,
    829,
    [145.31, 666],
    6.137,
    7.873,
  ],
  [
    85,
    900,
    [
      [1, 170],
      [2, 176],
      [3, 182],
    ],
    314.92,
    346.98,
    [132.92, 164.98],
    1.607,
    8.47,
  ],
  [
    50,
    450,
    [
      [0.25, 157],
      [0.5, 163],
      [1, 169],
      [2, 175],
    ],
    307.73,
    440.08,
    [132.73, 265.08],
    3.366,
    6.854,
  ],
  [135, 1200, [[4, 212]], 411.52, 462, [199.52, 250], 1.361, 6.741],
  // Nearer than four focal lengths.
  [100, 300, [[1, 200]], 290.91, 1200, [90.91, 1000], 0.909, 1],
])('%d mm from %d mm with diopters %j', (focalLengthMm, mfdMm, stack, ...expected) => {
  const diopters = stack.map(([strength, sensorDistanceMm]) => ({ strength, sensorDistanceMm }))
  const result = computeDiopterResult({ focalLengthMm, mfdMm, diopters })
  // Failure comes back as a value, so it is thrown here to show its message; the check also
  // narrows the type.
  if ('error' in result) throw new Error(result.error)
  const { close, far, magnification } = result
  const [closeMm, farMm, [glassClose, glassFar], ratio, alone] = expected
  // `toBeCloseTo` accepts two equal infinities, so the bare lens needs no case of its own.
  expect(close.subjectFromSensorMm).toBeCloseTo(closeMm, 1)
  expect(far.subjectFromSensorMm).toBeCloseTo(farMm, 1)
  expect(close.subjectFromFrontDiopterMm).toBeCloseTo(glassClose, 1)
  expect(far.subjectFromFrontDiopterMm).toBeCloseTo(glassFar, 1)
  // `ratio` is picture to subject, hence turned over. A diopter multiplies it: 300 / 230.77 is
  // 1.3, which brings 1:6.854 to 1:5.272.
  expect(1 / magnification.ratio).toBeCloseTo(ratio, 2)
  expect(1 / magnification.lensOnly).toBeCloseTo(alone, 2)
})

// `error` is how far the picture of the chart lies behind that of the distance on the scale. For
// 50 mm these are 51.3167 mm at 2000 and 50 mm at infinity, hence 1.3167. A scale that reads too
// far gives a positive error and removes shims, one that reads too near adds them. The plan meets
// the error to the nearest 0.01 mm: 0.0659 becomes 0.05 + 0.02.
it.each<
  [focal: number, chart: number, scale: number, error: number, plan: Record<number, number>, what: string]
>([
  [50, 2000, 2100, 0.0659, { 0.05: 1, 0.02: 1 }, 'remove shim'],
  [50, 2000, 1900, -0.0733, { 0.05: 1, 0.02: 1 }, 'add shim'],
  [50, 2000, endless, 1.3167, { 0.2: 6, 0.1: 1, 0.02: 1 }, 'remove shim'],
  [50, 3000, 3050, 0.0146, { 0.01: 1 }, 'remove borderline'],
  [100, 2438.4, 2286, -0.3285, { 0.2: 1, 0.1: 1, 0.02: 1, 0.01: 1 }, 'add shim'],
  [35, 1000, 1010, 0.0141, { 0.01: 1 }, 'remove borderline'],
  [135, 5000, 4950, -0.0413, { 0.02: 2 }, 'add shim'],
  [50, 2000, 2000, 0, {}, 'none ok'],
])(
  '%d mm, chart at %d, scale reads %d',
  (focalLengthMm, chartDistanceMm, scaleReadingMm, error, plan, what) => {
    const advice = computeShimRecommendation({ focalLengthMm, chartDistanceMm, scaleReadingMm })
    if (!advice.ok) throw new Error(advice.code)
    expect(advice.ffdErrorMm).toBeCloseTo(error, 4)
    // Object keys are strings on both sides, so thicknesses compare as written, whatever the order
    // of the plan.
    expect(Object.fromEntries(advice.shimPlan.map(({ thicknessMm, count }) => [thicknessMm, count]))).toEqual(
      plan,
    )
    expect(`${advice.direction} ${advice.severity}`).toBe(what)
  },
)

it.each<
  [
    film: FilmId,
    rate: number,
    FilmMeasure,
    number,
    time: string,
    frames: number,
    feet: number,
    meters: number,
  ]
>([
  ['35-3', 24, 'feet', 400, '5:55', 8533, 400, 121.9],
  ['35-4', 24, 'feet', 400, '4:26', 6400, 400, 121.9],
  ['35-4', 23.976, 'feet', 1000, '11:07', 16_000, 1000, 304.8],
  ['35-2', 48, 'feet', 1000, '11:06', 32_000, 1000, 304.8],
  ['16', 25, 'feet', 400, '10:40', 16_000, 400, 121.9],
  ['super8', 18, 'feet', 50, '3:20', 3600, 50, 15.2],
  ['65-5', 24, 'feet', 1000, '8:53', 12_800, 1000, 304.8],
  ['65-15', 24, 'feet', 1000, '2:57', 4266, 1000, 304.8],
  ['35-4', 24, 'meters', 121.92, '4:26', 6400, 400, 121.9],
  ['35-4', 23.976, 'seconds', 60, '1:00', 1438, 89.9, 27.4],
  ['35-3', 24, 'seconds', 355, '5:55', 8520, 399.3, 121.7],
  ['16', 24, 'frames', 1000, '0:41', 1000, 25, 7.6],
])('%s film at %d frames a second: %s %d', (film, rate, measure, value, time, frames, feet, meters) => {
  const format = filmFormats.find(({ id }) => id === film)
  if (!format) throw new Error(film)
  const length = filmLength(format, rate, measure, value)
  expect(runningTime(length.seconds)).toBe(time)
  // Everything is cut off, not rounded: 4266.67 frames count as 4266. Yet 121.92 m must still give
  // the full 400 feet.
  expect([roundDown(length.frames), roundDown(length.feet, 1), roundDown(length.meters, 1)]).toEqual([
    frames,
    feet,
    meters,
  ])
})

// 95 % of 43.27 is 41.11, so a circle of 41.2 is marginal and one of 41 is not enough. A circle
// exactly as wide as the diagonal is full, with 0 to spare.
it.each([
  [36, 24, 43.3, 43.27, 'full', 0.03],
  [36, 24, 41.2, 43.27, 'marginal', -2.07],
  [36, 24, 41, 43.27, 'insufficient', -2.27],
  [24.89, 18.66, 31.11, 31.11, 'full', 0],
  [24.89, 18.66, 31.1, 31.11, 'marginal', -0.01],
  [17.3, 13, 21.6, 21.64, 'marginal', -0.04],
  [36.7, 25.54, 46, 44.71, 'full', 1.29],
])('%d × %d mm under a circle of %d mm', (width, height, circle, diagonal, level, spareMm) => {
  expect(calculateImageCircle(width, height)).toBe(diagonal)
  // Exact equality works because `rateCoverage` rounds the difference to 0.01 mm, which removes
  // the floating-point remainder.
  expect(rateCoverage(circle, diagonal)).toEqual({ level, spareMm })
})
