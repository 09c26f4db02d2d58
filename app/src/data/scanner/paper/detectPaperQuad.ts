/*
 * Finds a sheet of paper in a frame: brightness edges become contours, and contours become four
 * ordered corners. The first pass uses strict thresholds; if it yields nothing, a more forgiving
 * one runs on the same grey picture. Both passes hand their edge picture to one search, which
 * tries the largest contours and keeps the quad with the best score. The library comes in as a
 * parameter and is imported here as types alone. Matrices made on the way are released by
 * `withMats`, so plain points are what callers get.
 */
import type * as OpenCv from '@techstark/opencv-js'
import { isPlausibleQuad, orderCorners, type Point, type Quad, scoreQuad } from './quad'
import { withMats } from './withMats'

export type Cv = typeof OpenCv
type Mat = OpenCv.Mat

const mostContours = 8
/** How far a contour may be from straight edges, as a part of its length. */
const tolerances = [0.02, 0.03, 0.045, 0.06]
const leastShare = { first: 0.1, second: 0.06 }

/** Edges are where brightness changes by a good part of what parts dark from light in this picture. */
function cannyThresholds(cv: Cv, grey: Mat): { lower: number; upper: number } {
  return withMats((keep) => {
    const split = cv.threshold(grey, keep(new cv.Mat()), 0, 255, cv.THRESH_BINARY + cv.THRESH_OTSU)
    // A split at 120 gives 84 and 42. In a flat picture with a split at 20, the 14 is raised to
    // 30, so faint noise doesn't become edges.
    const upper = Math.min(200, Math.max(30, Math.round(split * 0.7)))
    return { lower: Math.round(upper / 2), upper }
  })
}

/** Finds the corners of the sheet of paper in a frame, if there is one. */
export function detectPaperQuad(
  cv: Cv | null,
  frame: Mat | null,
  { frameArea }: { frameArea?: number } = {},
): Quad | null {
  if (!cv || !frame) return null
  const area = frameArea ?? frame.cols * frame.rows
  return withMats((keep) => {
    const grey = keep(new cv.Mat())
    if (frame.channels() === 1) frame.copyTo(grey)
    else cv.cvtColor(frame, grey, cv.COLOR_RGBA2GRAY)
    const blurred = keep(new cv.Mat())
    const edges = keep(new cv.Mat())
    const small = keep(cv.getStructuringElement(cv.MORPH_RECT, new cv.Size(3, 3)))
    cv.GaussianBlur(grey, blurred, new cv.Size(5, 5), 0)
    const { lower, upper } = cannyThresholds(cv, blurred)
    cv.Canny(blurred, edges, lower, upper)
    cv.morphologyEx(edges, edges, cv.MORPH_CLOSE, small)
    const found = findBestQuad(cv, edges, area, leastShare.first)
    if (found) return found

    // Weak outlines get a second chance: thresholds of 42 and 84 fall to 21 and 42, and the larger
    // kernel closes wider gaps. `blurred` and `edges` are written anew, `grey` is still untouched.
    const large = keep(cv.getStructuringElement(cv.MORPH_RECT, new cv.Size(5, 5)))
    cv.GaussianBlur(grey, blurred, new cv.Size(7, 7), 0)
    cv.Canny(blurred, edges, Math.max(0, Math.round(lower / 2)), Math.max(1, Math.round(upper / 2)))
    cv.morphologyEx(edges, edges, cv.MORPH_CLOSE, large)
    cv.dilate(edges, edges, large)
    return findBestQuad(cv, edges, area, leastShare.second)
  })
}

/** The best outline with four corners among the largest ones. */
export function findBestQuad(cv: Cv, edges: Mat, frameArea: number, leastShare: number): Quad | null {
  return withMats((keep) => {
    const contours = keep(new cv.MatVector())
    cv.findContours(edges, contours, keep(new cv.Mat()), cv.RETR_EXTERNAL, cv.CHAIN_APPROX_SIMPLE)
    const largest = Array.from({ length: contours.size() }, (_, index) => {
      const contour = keep(contours.get(index))
      return { contour, area: cv.contourArea(contour) }
    }).sort((a, b) => b.area - a.area)
    let best: { quad: Quad; score: number } | null = null
    for (const { contour, area } of largest.slice(0, mostContours)) {
      // Areas fall from here on, so no later contour can pass either. In a frame of 480 by 640 the
      // first pass asks for 30720 pixels.
      if (area < Math.max(0, frameArea) * leastShare) break
      const quad = quadOf(cv, contour, frameArea, leastShare)
      const score = quad ? scoreQuad(quad, frameArea) : 0
      if (quad && score > (best?.score ?? 0)) best = { quad, score }
    }
    return best?.quad ?? null
  })
}

function quadOf(cv: Cv, contour: Mat, frameArea: number, leastShare: number): Quad | null {
  const length = cv.arcLength(contour, true)
  return withMats((keep) => {
    const outline = keep(new cv.Mat())
    for (const tolerance of tolerances) {
      // Tolerances run from tight to loose, and the first plausible quad wins: a contour 1000
      // pixels long may stray by 20, then by 30, 45 and 60.
      cv.approxPolyDP(contour, outline, tolerance * length, true)
      if (outline.rows !== 4) continue
      const [x0, y0, x1, y1, x2, y2, x3, y3] = outline.data32S as unknown as number[]
      const corners = [
        { x: x0, y: y0 },
        { x: x1, y: y1 },
        { x: x2, y: y2 },
        { x: x3, y: y3 },
      ] as Point[]
      const quad = orderCorners(corners)
      if (quad && isPlausibleQuad(quad, frameArea, leastShare)) return quad
    }
    return null
  })
}
