/*
 * Checks the viewfinder's arithmetic and texts with numbers small enough to work out by hand. A
 * two-step table that returns each colour unchanged serves both the parser and the grading tests.
 */
import { expect, it } from 'vitest'
import { parseCubeLut, sampleCubeLut } from './cubeLut'
import { buildBurnInLines, frameFileName, projectActor } from './frame'
import { gradePixels, resolveViewfinderLook } from './looks'

/**
 * The eight corners of the colour cube with red in the innermost loop, the order in which the
 * parser expects samples.
 */
const corners = [0, 1].flatMap((b) => [0, 1].flatMap((g) => [0, 1].map((r) => `${r} ${g} ${b}`)))
const identity = `TITLE "none"\r\n# a remark\r\nLUT_3D_SIZE 2\r\n${corners.join('\r\n')}`

it('reads a look-up table, and says what is wrong with another one', () => {
  const lut = parseCubeLut(identity)
  expect(sampleCubeLut(lut, 0.2, 0.5, 0.9).map((value) => Math.round(value * 100))).toEqual([20, 50, 90])
  expect(sampleCubeLut(lut, -3, 0, 2)).toEqual([0, 0, 1])
  // The third text is a complete table, yet one 1D line is enough to reject it. The fourth
  // announces 27 samples and brings 8.
  for (const [text, message] of [
    [7, 'must be a string'],
    ['LUT_3D_SIZE 1', 'invalid LUT_3D_SIZE'],
    [`${identity}\nLUT_1D_SIZE 4`, 'not supported'],
    [identity.replace('SIZE 2', 'SIZE 3'), 'sample count 8 does not match SIZE³ = 27'],
    ['LUT_3D_SIZE 4096', 'larger'],
  ] as const)
    expect(() => parseCubeLut(text)).toThrow(message)
})

it('gives pixels a look, and leaves them alone without one', () => {
  const grade = (look: string, lut?: string) => {
    const pixels = new Uint8ClampedArray([200, 100, 50, 255])
    gradePixels(pixels, resolveViewfinderLook(look), lut ? parseCubeLut(lut) : null)
    return [...pixels]
  }
  expect(grade('unknown')).toEqual([200, 100, 50, 255])
  // Without steps the table still runs, so this covers the way from bytes to fractions and back.
  expect(grade('neutral', identity)).toEqual([200, 100, 50, 255])
  const [r, g, b, alpha] = grade('mono')
  expect([r === g, g === b, alpha]).toEqual([true, true, 255])
})

it('puts people where the lens sees them', () => {
  // At rotation 0 a camera looks towards smaller y, so -200 is ahead of it and 100 behind.
  const at = (x: number, y: number, rotation = 0) => ({ x, y, rotation, properties: {} })
  const lens = { sensorWidth: 36, focalLength: 36, aspect: 2, ppm: 50 }
  // Four metres ahead the frame is four metres wide and two high.
  const person = projectActor(at(0, 0), at(50, -200), lens)
  // One metre aside in a width of four gives 0.25. The default person is 1.72 m tall and the lens
  // 1.5 m high; divided by two metres, that makes 0.86 and 0.75.
  expect(person).toMatchObject({ inFrame: true, x: 0.25, distance: 4, sizeFraction: 0.86, y: 0.75 })
  expect(projectActor(at(0, 0), at(0, 100), lens)).toBeNull()
  expect(projectActor(at(0, 0, 180), at(0, 100), lens)?.inFrame).toBe(true)
  // Ten metres aside is 2.5 frame widths, far past the edge.
  expect(projectActor(at(0, 0), at(500, -200), lens)?.inFrame).toBe(false)
})

it('writes what is known into the frame', () => {
  // A bearing of 0 must be written, not dropped as if it were missing.
  expect(buildBurnInLines({ shot: '3A', focalLengthMm: 34.6, tStop: 2, compassBearing: 0 })).toEqual([
    'Shot 3A',
    '35mm  ·  T2.0',
    '0° N',
  ])
  expect(frameFileName({ shot: '3A' }, 5)).toBe('shot-3A-5.png')
  expect(frameFileName({ cameraLabel: 'Crane  Cam' }, 5)).toBe('crane-cam-5.png')
})
