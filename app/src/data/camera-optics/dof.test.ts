// These figures were worked out beside the code: cones of light followed from single points through the lens, until the
// disc on the sensor was as wide as the circle of confusion.
import { expect, it } from 'vitest'
import { calculateBlurDisc, calculateDof, type DofState } from '.'

const endless = Number.POSITIVE_INFINITY
/**
 * The focal length and the sensor are in mm, the distances in metres. With `customCoC` at 0 the
 * circle of confusion comes from the sensor: 43.27 / 1500 = 0.0288 mm.
 */
const start: DofState = {
  focalLength: 50,
  teleconverter: 1,
  aperture: 2.8,
  focusDistance: 3,
  subjectDistance: 3,
  backgroundDistance: 10,
  sensorWidthMm: 36,
  sensorHeightMm: 24,
  customCoC: 0,
}

// Limits, hyperfocal distance and blur are in mm, angles in degrees, `lost` in stops. For the
// first row the hyperfocal distance is 2500 / (2.8 × 0.02884) + 50 = 31004.3, and the
// magnification of 50 / 2950 costs 2 × log2(1.0169) = 0.048 stops.
it.each<
  [
    setup: Partial<DofState>,
    limits: [near: number, far: number],
    hyperfocal: number,
    angles: [number, number],
    lost: number,
    blurAtTen: number,
  ]
>([
  [{}, [2738.97, 3316.02], 31004.3, [39.6, 26.99], 0.048, 0.2119],
  [{ focusDistance: 0.5 }, [492.84, 507.38], 31004.3, [39.6, 26.99], 0.304, 1.8849],
  [{ focalLength: 100, focusDistance: 0.5 }, [498.39, 501.62], 123917, [20.41, 13.69], 0.644, 8.4821],
  [
    { focalLength: 95, aperture: 1.8, focusDistance: 2.6, sensorWidthMm: 36.7, sensorHeightMm: 25.54 },
    [2561.85, 2639.31],
    168300.4,
    [21.86, 15.31],
    0.107,
    1.4811,
  ],
  [
    { focalLength: 25, aperture: 5.6, focusDistance: 4, sensorWidthMm: 24.89, sensorHeightMm: 18.66 },
    [2300.66, 15303.88],
    5406.6,
    [52.93, 40.93],
    0.018,
    0.0168,
  ],
  [
    { focalLength: 12, aperture: 11, focusDistance: 1, sensorWidthMm: 12.52, sensorHeightMm: 7.41 },
    [577.37, 3731.41],
    1361.7,
    [55.1, 34.32],
    0.035,
    0.0119,
  ],
  [
    { focalLength: 18, aperture: 8, focusDistance: 2, customCoC: 0.025 },
    [899.5, endless],
    1638,
    [90, 67.38],
    0.026,
    0.0163,
  ],
  // Stops are lost against what the lens is set to, without the teleconverter.
  [
    { focalLength: 200, teleconverter: 2, focusDistance: 10 },
    [9904.01, 10097.87],
    990936.1,
    [5.15, 3.44],
    2.118,
    0,
  ],
  [
    { focalLength: 135, aperture: 2, teleconverter: 1.4, focusDistance: 5 },
    [4946.2, 5054.99],
    442475.7,
    [10.88, 7.27],
    1.082,
    1.3259,
  ],
  [
    { focalLength: 300, aperture: 4, focusDistance: 30, customCoC: 0.02 },
    [29228.37, 30813.48],
    1125300,
    [6.87, 4.58],
    0.029,
    1.5152,
  ],
  // No camera yet.
  [
    { focalLength: 75, focusDistance: 2.5, sensorWidthMm: 0, sensorHeightMm: 0 },
    [2412.63, 2593.94],
    67039.3,
    [0, 0],
    0.088,
    0.6213,
  ],
])('reckons %j', (setup, [near, far], hyperfocal, [across, up], lost, blurAtTen) => {
  const { exact, rawHyperfocal, stopsLoss, effectiveFocalLength, visProsp } = calculateDof({
    ...start,
    ...setup,
  })
  expect(exact.near).toBeCloseTo(near, 2)
  // The 18 mm lens is focused at 2 m, beyond its hyperfocal distance of 1.638 m, so its depth has
  // no end.
  if (far === endless) expect(exact.far).toBe(endless)
  else expect(exact.far).toBeCloseTo(far, 2)
  expect(rawHyperfocal * 1000).toBeCloseTo(hyperfocal, 0)
  expect(exact.hFovDegrees).toBeCloseTo(across, 2)
  expect(exact.vFovDegrees).toBeCloseTo(up, 2)
  expect(stopsLoss).toBeCloseTo(lost, 3)
  // Both focal length and aperture include the teleconverter, but the aperture not the loss from
  // focusing close. The first row gives 2500 / (2.8 × 2950) × 7000 / 10000 = 0.2119. The 200 mm
  // row is focused at 10 m itself, hence 0.
  expect(
    calculateBlurDisc(effectiveFocalLength, exact.convertedAperture, visProsp.focusDistance * 1000, 10_000),
  ).toBeCloseTo(blurAtTen, 4)
})

it('words the result', () => {
  expect(calculateDof(start)).toMatchObject({
    coc: '0.029',
    hyperfocal: '31.00m',
    nearLimit: '2.74m',
    farLimit: '3.32m',
    dofTotal: '0.58m',
    dofFront: '45%',
    dofRear: '55%',
    hFov: '39.6°',
    isDiffractionLimited: false,
  })
  const endlessDepth = { farLimit: '∞', dofTotal: '∞', dofRearDist: '∞', dofFront: '0%', dofRear: '100%' }
  // The unrounded value is needed: 31.00 m, as worded above, is just short of 31.0043 and would
  // still leave a far limit.
  const { rawHyperfocal } = calculateDof(start)
  // The hyperfocal distance itself already counts as endless.
  for (const focusDistance of [rawHyperfocal, 40, 1e6])
    expect(calculateDof({ ...start, focusDistance })).toMatchObject(endlessDepth)
  // A negative circle of confusion is ignored like 0, and without a sensor 0.03 mm remains.
  expect(calculateDof({ ...start, sensorWidthMm: 0, sensorHeightMm: 0, customCoC: -1 }).coc).toBe('0.030')
  // 0.0288 mm divided by the disc that each stop spreads.
  expect(calculateDof({ ...start, aperture: 22 })).toMatchObject({
    isDiffractionLimited: true,
    diffractionLimit: expect.closeTo(21.49, 2),
  })
  // The teleconverter turns 11 into 22, which is past the limit of 21.49; 11 alone would not be.
  const doubled = calculateDof({ ...start, aperture: 11, teleconverter: 2 })
  expect(doubled.isDiffractionLimited).toBe(true)
  expect(doubled.exact.softFromStop).toBeCloseTo(10.39, 2) // half of 21.49, and a 29th less as the lens moves out for 3 m
})

it('has no meaningless figure where the lens cannot focus', () => {
  // The last distance equals the focal length of 50 mm, where the magnification would be infinite;
  // the limit itself is still too close.
  for (const focusDistance of [0, 0.01, 0.05]) {
    const result = calculateDof({ ...start, focusDistance })
    expect(result).toMatchObject({ isTooClose: true, magnification: 0, dofTotal: '0.00m' })
    // `JSON.stringify` writes NaN and infinite numbers as null, so "null" catches them among the
    // figures; the other two catch them in the worded values.
    expect(JSON.stringify(result)).not.toMatch(/NaN|null|∞/)
  }
})

it('sees wider through an anamorphic lens, and no higher', () => {
  const { exact } = calculateDof({ ...start, focalLength: 40, sensorWidthMm: 36, sensorHeightMm: 24 }, 2)
  // The squeeze of 2 counts as a sensor 72 mm wide: 2 × atan(72 / 80) is 84°. The height stays at
  // 24 mm: 2 × atan(24 / 80) is 33°.
  expect([exact.hFovDegrees, exact.vFovDegrees].map(Math.round)).toEqual([84, 33])
})
