/*
 * Checks the finding, ordering, turning and filtering of sheets with the real OpenCV library on
 * pictures drawn here. The tests that need the library wait for its runtime in `beforeAll`, since
 * a `Mat` can't be made earlier. Matrices created in a test lie outside `withMats`, so the tests
 * delete them by hand. The geometry tests work on plain points, and the canvas test uses bare
 * objects in place of a canvas.
 */
import { createRequire } from 'node:module'
import { beforeAll, expect, it } from 'vitest'
import { adjustBrightnessContrast, type Canvas, upscaleSmallImage } from './canvasTools'
import { type Cv, detectPaperQuad } from './detectPaperQuad'
import { clipPolygon, orderCorners, overlapOf, type Point, polygonArea, type Quad } from './quad'
import { applyScanFilter } from './scanFilter'
import { turnQuad } from './turnPicture'

// An `import` would wait for ever: see `loadLibrary`.
const cv = createRequire(import.meta.url)('@techstark/opencv-js') as Cv & {
  onRuntimeInitialized?: () => void
}
beforeAll(async () => {
  // A runtime that is already up won't call back again, so waiting for it would hang until the
  // hook times out.
  if (cv.Mat) return
  await new Promise<void>((resolve) => {
    cv.onRuntimeInitialized = resolve
  })
})

const width = 480
const height = 640

/** A sheet on a table of another brightness, printed with lines. */
function photograph(corners: Point[], paper: number, table: number) {
  const frame = new cv.Mat(height, width, cv.CV_8UC1, new cv.Scalar(table))
  const points = corners.flatMap(({ x, y }) => [x, y])
  const sheet = cv.matFromArray(corners.length, 1, cv.CV_32SC2, points)
  cv.fillConvexPoly(frame, sheet, new cv.Scalar(paper))
  sheet.delete()
  // Ten dark lines, at 250 to 385, give the search contours inside the tilted sheet that it must
  // pass over.
  for (let y = 250; y < 400; y += 15)
    cv.line(frame, new cv.Point(200, y), new cv.Point(300, y), new cv.Scalar(paper / 3), 4)
  return frame
}

const tilted: Quad = [
  { x: 130, y: 90 },
  { x: 390, y: 130 },
  { x: 350, y: 560 },
  { x: 80, y: 520 },
]

it.each([
  ['dark wood', tilted, 235, 60],
  ['a bright desk', tilted, 240, 205],
  ['its corners given in any order', [tilted[2], tilted[3], tilted[0], tilted[1]], 235, 60],
])('finds a tilted sheet on %s', (_name, corners, paper, table) => {
  const frame = photograph(corners, paper, table)
  const quad = detectPaperQuad(cv, frame)
  frame.delete()
  // A missing quad stays null here and fails the comparison, so finding nothing can't pass.
  expect(quad && overlapOf(quad, tilted)).toBeGreaterThan(0.97)
})

it('finds none where there is none', () => {
  // A sixth of each side leaves a 36th of the area: about 3215 of 307200 pixels, or 0.01, well
  // under the 0.06 that even the second pass asks for. The other case has paper and table at 235,
  // so the sheet has no edge to find.
  const stamp = tilted.map(({ x, y }) => ({ x: x / 6, y: y / 6 }))
  for (const [corners, table] of [
    [stamp, 60],
    [tilted, 235],
  ] as const) {
    const frame = photograph([...corners], 235, table)
    expect(detectPaperQuad(cv, frame)).toBeNull()
    frame.delete()
  }
  expect(detectPaperQuad(null, null)).toBeNull()
})

it('measures what two outlines have in common', () => {
  const square = (from: number): Quad => [
    { x: from, y: from },
    { x: from + 4, y: from },
    { x: from + 4, y: from + 4 },
    { x: from, y: from + 4 },
  ]
  expect(polygonArea(clipPolygon(square(0), square(2)))).toBe(4)
  expect(clipPolygon(square(0), square(9))).toEqual([])
  // Each square covers 16 and they share 4, so both together cover 16 + 16 - 4 = 28.
  expect(overlapOf(square(0), square(2))).toBeCloseTo(4 / 28)
  // An arrow has four corners, too.
  expect(orderCorners([square(0)[0], square(0)[1], { x: 1, y: 1 }, square(0)[3]])).toBeNull()
})

it('finds the corners of a sheet again after its photo was turned', () => {
  // Eighths and quarters are exact in binary, so the turned corners can be compared with `toEqual`
  // without rounding errors.
  const quad: Quad = [
    { x: 0.25, y: 0.125 },
    { x: 0.75, y: 0.25 },
    { x: 0.875, y: 0.75 },
    { x: 0.125, y: 0.875 },
  ]
  const turned = turnQuad(quad)
  expect(turned[0]).toEqual({ x: 0.125, y: 0.125 }) // its lower left corner is on top now
  expect(orderCorners(turned)).toEqual(turned)
  expect(turnQuad(turnQuad(turnQuad(turned)))).toEqual(quad)
})

it('whitens paper in the shade, and keeps what is written there', () => {
  const page = new cv.Mat(160, 160, cv.CV_8UC4, new cv.Scalar(230, 230, 230, 255))
  const at = (x: number, y: number) => [...page.ucharPtr(y, x)]
  cv.rectangle(page, new cv.Point(80, 0), new cv.Point(160, 160), new cv.Scalar(90, 90, 90, 255), -1)
  cv.rectangle(page, new cv.Point(118, 20), new cv.Point(122, 140), new cv.Scalar(70, 20, 20, 255), -1)
  // The filters write into `page` itself, so the second one needs this copy to start from the same
  // picture.
  const dark = page.clone()
  applyScanFilter(cv, page, 'auto')
  expect(at(20, 80)).toEqual([255, 255, 255, 255])
  expect(at(145, 80)).toEqual([255, 255, 255, 255])
  // The shaded paper is 90 and the pen 70, 20, 20. Divided by the paper around it and scaled to
  // 255, the pen becomes about 198, 57, 57, so red stays above twice the green.
  const [red = 0, green = 255] = at(120, 80)
  expect(red).toBeGreaterThan(2 * green) // a red pen stays red
  dark.copyTo(page)
  applyScanFilter(cv, page, 'bw')
  expect([at(145, 80), at(120, 80)]).toEqual([
    [255, 255, 255, 255],
    [0, 0, 0, 255],
  ])
  page.delete()
  dark.delete()
})

it('changes pixels only where it is asked to', () => {
  const data = Uint8ClampedArray.from([127, 128, 129, 77])
  // `getImageData` hands out the same array at each call, so changes show in `data` although
  // `putImageData` does nothing.
  const canvas = {
    width: 1,
    height: 1,
    getContext: () => ({ getImageData: () => ({ data }), putImageData: () => {} }),
  } as unknown as Canvas
  expect(adjustBrightnessContrast(canvas, { brightness: 0, contrast: 0 })).toBe(canvas)
  expect([...data]).toEqual([127, 128, 129, 77])
  adjustBrightnessContrast(canvas, { contrast: 100 })
  expect([...data]).toEqual([0, 128, 255, 77])
  // Without a `getContext`, this object would make an attempt to draw it fail.
  const large = { width: 700, height: 4000 } as Canvas
  expect(upscaleSmallImage(large)).toBe(large)
})
