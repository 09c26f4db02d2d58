/*
 * Checks the board geometry with worked numbers: zooming, pinching, resizing, turning, fitting and
 * moving hidden things apart. It also covers the names that links get when no preview is
 * available. Most geometry cases go through toBoard or boundsOf, so they compare where things end
 * up and not the raw pan or corner values.
 */
import { expect, it, vi } from 'vitest'
import { resolveLinkMetadata } from '../services/linkPreview'
import {
  boundsOf,
  boxOf,
  fitView,
  pinch,
  placesBesideHidden,
  resizeTo,
  rotationTo,
  toBoard,
  zoomAt,
} from './geometry'

// Vitest hoists this call above the imports, so modules that import '@/data/auth' get null instead
// of headers.
vi.mock('@/data/auth', () => ({ getAuthHeaders: async () => null }))

it('keeps what lies below the pointer there while zooming', () => {
  const view = { scale: 1, panX: 30, panY: -20 }
  const at = { x: 200, y: 100 }
  // The pointer is over (170, 120) on the board. At scale 1.7 the pan becomes (-89, -104), which
  // leads back to the same place.
  expect(toBoard(at, zoomAt(view, 1.7, at))).toEqual(toBoard(at, view))
  expect(zoomAt(view, 1e6, at).scale).toBe(5)
})

it('zooms and turns with two fingers, but turns nothing while they part', () => {
  const view = { scale: 1, panX: 0, panY: 0 }
  // Two points at equal distance from (x, 100), on a line turned by the given degrees.
  const fingers = (apart: number, degrees: number, x = 100) => {
    const angle = (degrees * Math.PI) / 180
    const half = { x: (Math.cos(angle) * apart) / 2, y: (Math.sin(angle) * apart) / 2 }
    return [
      { x: x - half.x, y: 100 - half.y },
      { x: x + half.x, y: 100 + half.y },
    ] as const
  }
  // The distance grows by 3 %, within the 5 % that still allows a turn, while the middle moves
  // from x 100 to 110.
  const step = pinch(view, fingers(100, 0), fingers(103, 2, 110))
  expect(step.view.scale).toBeCloseTo(1.03)
  expect(step.turn).toBeCloseTo(2)
  expect(toBoard({ x: 110, y: 100 }, step.view).x).toBeCloseTo(100)
  // atan2 jumps from 179° to -179° here; the raw difference of -358° has to be wrapped to 2°.
  expect(pinch(view, fingers(100, 179), fingers(100, 181)).turn).toBeCloseTo(2)
  // A distance that grows by 10 % counts as zooming alone, so the 2° are dropped.
  expect(pinch(view, fingers(100, 0), fingers(110, 2)).turn).toBe(0)
})

it('pulls a corner of a turned picture while the opposite one stays', () => {
  const box = { ...boxOf({ x: 0, y: 0 }), height: 100, rotation: 90 }
  // Turned by 90°, its upper left corner is at the upper right.
  expect(boundsOf([box])?.right).toBeCloseTo(150)
  expect(boundsOf([box])?.bottom).toBeCloseTo(150)
  // The fixed corner is at (150, -50). Seen along the turned sides, the pointer is 400 by 200 away
  // from it, which doubles the 200 by 100 box.
  const larger = resizeTo(box, { x: 1, y: 1 }, { x: -50, y: 350 })
  expect(larger.width / larger.height).toBeCloseTo(2)
  expect(larger.width).toBeCloseTo(400)
  const bounds = boundsOf([larger])
  expect([bounds?.right, bounds?.top].map((value) => Math.round(value ?? 0))).toEqual([150, -50])
  // The pointer is beyond the fixed corner, so both pulls are negative and the least side of 24
  // decides.
  expect(resizeTo(box, { x: 1, y: 1 }, { x: 900, y: -900 }).height).toBeCloseTo(24)
})

it('turns a picture towards the pointer', () => {
  const box = boxOf({ x: 0, y: 0 })
  expect(rotationTo(box, { x: 300, y: 100 }, false)).toBe(90)
  // The pointer is about 3.4° off the vertical, which rounds to 0 in steps of 15°.
  expect(rotationTo(box, { x: 106, y: 0 }, true)).toBe(0)
})

it('shows everything, also on a phone', () => {
  // The things span 1600 by 900. Margins shrink from 60 to 37.5 and 25, and the width decides the
  // scale: 225 / 1600, about 0.14.
  const view = fitView([boxOf({ x: -500, y: 0 }), boxOf({ x: 900, y: 700 })], { width: 300, height: 200 })
  for (const corner of [
    { x: -500, y: 0 },
    { x: 1100, y: 900 },
  ]) {
    const shown = { x: corner.x * view.scale + view.panX, y: corner.y * view.scale + view.panY }
    expect(shown.x >= 0 && shown.x <= 300 && shown.y >= 0 && shown.y <= 200).toBe(true)
  }
})

it.each([
  [
    'https://www.youtube.com/watch?v=abcDEF12345',
    'youtube',
    'YouTube Video (abcDEF12345)',
    'https://img.youtube.com/vi/abcDEF12345/hqdefault.jpg',
  ],
  [
    'https://youtu.be/abcDEF12345?t=3',
    'youtube',
    'YouTube Video (abcDEF12345)',
    'https://img.youtube.com/vi/abcDEF12345/hqdefault.jpg',
  ],
  ['https://vimeo.com/123456', 'vimeo', 'Vimeo Video', ''],
  ['https://www.wattenbilder.example/tide', 'page', 'wattenbilder.example', ''],
])('names %s without a preview', async (address, embedType, linkTitle, thumbnailUrl) => {
  expect(await resolveLinkMetadata(address)).toMatchObject({ embedType, linkTitle, thumbnailUrl })
})

it('lays beside each other what devices have put into the same place, and leaves what is seen', () => {
  const small = { x: 10, y: 20, width: 100, height: 100 }
  const large = { ...small, width: 300 }
  const items = [
    { id: 'first', ...small },
    { id: 'second', ...small },
    { id: 'third', ...large },
  ]
  // 'third' covers 'first', and after one step of 32 it covers the moved 'second' as well, so it
  // takes two steps.
  expect(Object.fromEntries(placesBesideHidden(items))).toEqual({
    second: { x: 42, y: 52 },
    third: { x: 74, y: 84 },
  })
  // A smaller thing on a larger one leaves part of it visible, so nothing moves.
  expect(
    placesBesideHidden([
      { id: 'below', ...large },
      { id: 'on it', ...small },
    ]).size,
  ).toBe(0)
})
