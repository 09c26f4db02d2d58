/*
 * Checks the rules of tours with plain numbers: on which side of a target the card stands, how it
 * stays on the screen, which pose and corner the figure takes, and which project and address a
 * step belongs to. No component is rendered; the window's sizes are stubbed or passed in.
 */
import { expect, test, vi } from 'vitest'
import {
  chooseTooltipSide,
  computeArrowOffset,
  computeTooltipPosition,
  getSafeAreaBottomInset,
  TARGET_PADDING,
  TOOLTIP_GAP,
  VIEWPORT_MARGIN,
} from '../hooks/tourGeometry'
import { chooseTourMascotPose } from './chooseTourMascotPose'
import { isAtAddress, projectForTour } from './tourAddress'

const box = (left: number, top: number, width: number, height: number) => ({
  left,
  top,
  width,
  height,
  right: left + width,
  bottom: top + height,
})
const card = { tooltipW: 300, tooltipH: 200 }
const need = card.tooltipH + TOOLTIP_GAP + TARGET_PADDING + VIEWPORT_MARGIN

// The first target leaves exactly the needed height below it. In the last row no side has room for
// the card: there are 160 above, 140 below, 200 on the left and 20 on the right, and above lacks
// the least.
test.each([
  ['below, when it just fits', box(100, 50, 100, 800 - need - 50), 'bottom'],
  ['above, near the lower edge', box(100, 700, 100, 50), 'top'],
  ['beside what fills the height', box(0, 10, 400, 780), 'right'],
  ['where least is lacking', box(200, 160, 780, 500), 'top'],
])('the card stands %s', (_, target, side) => {
  expect(chooseTooltipSide(target, 1000, 800, card)).toBe(side)
})

test('the card stays on the screen, above the keyboard of a phone too', () => {
  vi.stubGlobal('innerWidth', 1000)
  vi.stubGlobal('innerHeight', 800)
  const target = box(960, 500, 30, 30)
  const { left } = computeTooltipPosition(target, 'bottom', 300, 200)
  expect(left).toBe(1000 - 300 - VIEWPORT_MARGIN)
  expect(computeArrowOffset('bottom', target, left, 0, card)).toEqual({ left: 284, top: 0 })
  expect(computeArrowOffset('nowhere', target, left, 0, card)).toBeNull()
  // An open keyboard shrinks the visual viewport to 400 while innerHeight stays 800.
  vi.stubGlobal('visualViewport', { offsetTop: 0, height: 400 })
  expect(computeTooltipPosition(target, 'bottom', 300, 200).top).toBe(400 - 200 - VIEWPORT_MARGIN)
  // Reading the inset must leave no extra element behind in the body.
  const children = document.body.childElementCount
  expect(getSafeAreaBottomInset()).toBe(0)
  expect(document.body.childElementCount).toBe(children)
  vi.unstubAllGlobals()
})

test('the figure points at what is lit, and takes no press that is meant for it', () => {
  const cardBox = box(300, 400, 340, 200)
  const viewport = { width: 1200, height: 800 }
  const choose = (more: Partial<Parameters<typeof chooseTourMascotPose>[0]>) =>
    chooseTourMascotPose({ step: {}, cardBox, viewport, ...more })
  expect(choose({ targetRect: box(900, 380, 40, 40) })).toMatchObject({ anchor: 'left', facing: 1 })
  expect(choose({ targetRect: box(20, 380, 40, 40) })).toMatchObject({ anchor: 'right', facing: -1 })
  // The target's middle at 490 is just 20 right of the card's at 470, within the dead zone of 24.
  // So the figure keeps the right corner, where it spans 529 to 628 and overlaps the target, which
  // ends at 540.
  expect(choose({ targetRect: box(440, 340, 100, 40) }).clickable).toBe(false)
  expect(choose({ isWaitingForAction: true })).toMatchObject({ pose: 'present', clickable: false })
  expect(choose({ isLastStep: true }).pose).toBe('cheer')
  expect(choose({ isLastStep: true, step: { mascot: 'wink' } }).pose).toBe('wink')
})

test('a tour begins in a project of the archive only where there is no other', () => {
  // The deleted project has the latest date, and the archived one was edited after the new one, so
  // sorting by date alone would fail here.
  const projects = [
    { id: 'old', archived: true, lastEdited: '2026-03-02' },
    { id: 'gone', deletedAt: '2026-03-03', lastEdited: '2026-03-03' },
    { id: 'new', lastEdited: '2026-03-01' },
  ] as unknown as Parameters<typeof projectForTour>[1]
  expect(projectForTour('/', projects)?.id).toBe('new')
  expect(projectForTour('/', projects.slice(0, 2))?.id).toBe('old')
})

test('a step opens its page only where another one is open', () => {
  const project = { id: 'p1', slug: 'ufer' } as Parameters<typeof isAtAddress>[2]
  // Id and slug name the same project, and the extra focus parameter is ignored; a different tab
  // is not.
  expect(isAtAddress('/project/p1?tab=gear-list', '/p/ufer?tab=gear-list&focus=x', project)).toBe(true)
  expect(isAtAddress('/project/p1?tab=gear-list', '/project/p1?tab=crew', project)).toBe(false)
  expect(isAtAddress('/calendar', '/calendar?view=week', project)).toBe(true)
})
