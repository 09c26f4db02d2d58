/*
 * Checks measuring, placing, writing SVG and XML, and reading links and typed ratios, all through
 * the index of the folder. The tests share three sensor modes and one line of 2.39, which they
 * copy with changes and never alter. Most expected numbers follow from rounding to even pixels, so
 * a change there shows up here first.
 */
import { expect, it } from 'vitest'
import {
  buildCameraXml,
  buildFrameLinesSvg,
  computeFrameLineMetrics,
  computeFrameLineRect,
  type FrameLine,
  outlinesOf,
  readAspectRatio,
  readFrameLines,
  sanitizeSharedSetup,
  withAspectRatio,
  withOwnSize,
} from '.'

const uhd = { name: 'UHD', widthMm: 24.88, heightMm: 14, resolution: '3840x2160' }
/**
 * Narrower than UHD: 3424 / 2202 is about 1.555.
 */
const openGate = { name: 'Open gate', widthMm: 28.25, heightMm: 18.17, resolution: '3424x2202' }
/**
 * 36 × 24 without a resolution becomes a picture of 1920 × 1280.
 */
const withoutPixels = { name: '3:2', widthMm: 36, heightMm: 24 }
const scope: FrameLine = { id: '1', enabled: true, aspectRatio: 2.39 }

// 3840 / 2.39 is 1606.7, which becomes the even 1606 and leaves 277 above and below. Squeezed by
// 2, the line has a ratio of 1.195 on the sensor, less than that of open gate, so it keeps the
// full height and becomes 2632 wide.
it.each<[string, typeof uhd, Partial<FrameLine>, number, Record<string, number>]>([
  [
    'whole width',
    uhd,
    {},
    1,
    { widthPx: 3840, heightPx: 1606, topOffset: 277, effectiveAR: 2.391, heightMm: 10.41 },
  ],
  ['smaller', uhd, { scaling: 0.9 }, 1, { widthPx: 3456, heightPx: 1446, leftOffset: 192, topOffset: 357 }],
  ['squeezed', openGate, {}, 2, { widthPx: 2632, heightPx: 2202, leftOffset: 396, effectiveAR: 1.195 }],
  ['never below a tenth', uhd, { scaling: 0.05 }, 1, { widthPx: 384 }],
  ['never above the picture', uhd, { scaling: 1.5 }, 1, { widthPx: 3840 }],
  ['moved', uhd, { offsetLeft: 40, offsetTop: -7 }, 1, { leftOffset: 40, topOffset: 270 }],
  [
    'of its own size, but no larger than the picture',
    uhd,
    { aspectLock: false, frameLineW: 5000, frameLineH: 3000 },
    1,
    { widthPx: 3840, heightPx: 2160, leftOffset: 0 },
  ],
])('measures a line: %s', (_case, mode, line, squeeze, expected) => {
  // Only the fields named in a case are compared.
  expect(computeFrameLineMetrics(mode, { ...scope, ...line }, squeeze)).toMatchObject(expected)
})

it('draws on the shape of the sensor where the catalogue knows no pixels', () => {
  const [line] = outlinesOf(withoutPixels, [scope])
  expect(line).toMatchObject({ x: 0, width: 1920 })
  expect((line?.width ?? 0) / (line?.height ?? 1)).toBeCloseTo(2.39, 3)
  expect(computeFrameLineMetrics(withoutPixels, scope)).toMatchObject({ heightMm: 15.06, widthInch: 1.417 })
  expect(buildFrameLinesSvg({ sensorMode: withoutPixels, frameLines: [] })).toContain('0 0 1920 1280')
  // Without millimetres a shape can't be placed, and the whole picture comes back.
  expect(computeFrameLineRect({ name: 'Unknown' }, 2.39)).toEqual({ left: 0, top: 0, right: 1, bottom: 1 })
})

it('gives a line the centre of another one, as long as that is drawn', () => {
  // Its centre lies at 1920 + 500 = 2420. The aligned line takes that over, offset included, and
  // falls back to 1920 once this one is disabled or absent.
  const shot = { id: '2', enabled: true, aspectRatio: 1, scaling: 0.5, offsetLeft: 500 }
  const aligned = { ...scope, scaling: 0.5, alignTo: '2' }
  const centre = (lines: FrameLine[]) => {
    const line = outlinesOf(uhd, lines).find(({ id }) => id === '1')
    return (line?.x ?? 0) + (line?.width ?? 0) / 2
  }
  expect(centre([aligned, shot])).toBeCloseTo(2420)
  expect(centre([aligned, { ...shot, enabled: false }])).toBeCloseTo(1920)
  expect(centre([aligned])).toBeCloseTo(1920)
})

it('writes names with any signs into files that stay whole', () => {
  // The control character and the half of a surrogate pair can't stand in XML, so the expected
  // name ends without them.
  const line = { ...scope, formatName: '<b>&"\u0007\ud800' }
  const svg = buildFrameLinesSvg({ sensorMode: uhd, frameLines: [line] })
  expect(svg).toContain('>&lt;b&gt;&amp;&quot;</text>')
  const camera = { camera: 'ARRI <X>', sensorMode: uhd, frameLines: [line], centerMarker: true }
  const xml = buildCameraXml(camera)
  expect(xml).toContain('<type>&lt;X&gt;</type>')
  // Four sides of the rectangle and two strokes of the centre mark.
  expect(xml.match(/<line>/g)).toHaveLength(6)
  expect(xml).toContain('<left>0.00000</left><right>0.00000</right><top>0.12824</top>')
})

it('keeps of a link what can be used', () => {
  // One more than `mostLines`.
  const lines = Array.from({ length: 33 }, () => ({}))
  const long = 'x'.repeat(129)
  expect(sanitizeSharedSetup({ cam: long, sm: 'UHD', sq: 3, cm: 'true', lines, more: 1 })).toEqual({
    sm: 'UHD',
  })
  for (const value of [null, [], 'x', new Date()]) expect(sanitizeSharedSetup(value)).toEqual({})
  // The second line repeats the id 'a' and gets the next free number, 2. Unusable fields disappear
  // one by one, while an entry that is no object is dropped as a whole.
  expect(
    readFrameLines([
      { id: 'a', enabled: true, aspectRatio: 1.85, scaling: 'abc', thickness: 1e6, color: 'red' },
      { id: 'a', enabled: false, offsetTop: Number.NaN },
      'text',
    ]),
  ).toEqual([
    { id: 'a', enabled: true, aspectRatio: 1.85 },
    { id: '2', enabled: false },
  ])
})

// Ratios come back with four decimals, which is why toBe can compare them. A typed 0 is a number,
// but dividing by 0 gives nothing.
it.each([
  ['2.39', 2.39],
  ['2,39', 2.39],
  ['2.39:1', 2.39],
  ['16:9', 1.7778],
  ['9 : 16', 0.5625],
  ['0', 0],
  ['1:0', undefined],
  ['scope', undefined],
  ['', undefined],
])('reads the aspect ratio %j', (typed, ratio) => expect(readAspectRatio(typed)).toBe(ratio))

it('names a line after its shape until somebody gives it a name', () => {
  // A name that came from the shape goes when the shape changes, whereas 'TV' stays.
  const wide = withAspectRatio(scope, 1.7778)
  expect(wide.formatName).toBe('16:9')
  expect(withAspectRatio(wide, 1.85).formatName).toBeUndefined()
  expect(withAspectRatio({ ...wide, formatName: 'TV' }, 1.85).formatName).toBe('TV')
  // 1800 / 1350 is 1.3333 on the sensor, and a squeeze of 2 makes it 2.6667.
  expect(withOwnSize({ ...wide, frameLineW: 1800, frameLineH: 1350 }, 2)).toMatchObject({
    aspectRatio: 2.6667,
    formatName: undefined,
  })
})
