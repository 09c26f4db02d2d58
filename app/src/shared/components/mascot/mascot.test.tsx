/*
 * Tests the figure through the markup it produces, on a clock that the tests move by hand. `look`
 * takes the whole drawing as text, so equal strings mean an equal pose, and the count of pending
 * timers shows whether a figure at rest still asks for frames. The rig is tested directly for
 * motion, stillness, shared gradients and gaze, and `Mascot` is rendered for the order of entrance
 * and pose.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { easeOutBack } from './easing'
import { trackGaze, updateMascotGaze } from './frames'
import { Mascot, useMascotName } from './index'
import { mascotEyeArcPath, mascotMouthPath } from './parts'
import { createMascotRig } from './rig'

beforeEach(() => {
  vi.useFakeTimers({
    toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'setTimeout', 'Date'],
  })
})
afterEach(() => {
  // One test goes back to real timers, which cannot be advanced, hence the question.
  if (vi.isFakeTimers()) vi.advanceTimersByTime(50) // Lets the last frame end.
  vi.useRealTimers()
  vi.restoreAllMocks()
  document.body.replaceChildren()
  delete document.documentElement.dataset.theme
})

const Name = () => <p>{useMascotName().name}</p>
const makeRig = (isStill = false) =>
  createMascotRig(document.createElement('div'), { label: 'Zorbit', isStill })
const look = ({ drawing }: ReturnType<typeof makeRig>) => drawing.root.outerHTML
const run = (time: number) => vi.advanceTimersByTime(time)
const sharedDefs = () => document.querySelectorAll('[data-zorbit-defs]').length

test('moves to a pose, jumps back to rest, and then costs no frame', () => {
  const rig = makeRig()
  const rest = look(rig)
  rig.go('cheer')
  run(260)
  const halfway = look(rig)
  rig.go('cheer') // Asking again starts nothing anew.
  run(300)
  const cheering = look(rig)
  expect(new Set([rest, halfway, cheering]).size).toBe(3)
  rig.go('jump')
  run(500)
  // `jump` holds the left arm at 128 for a progress from 0.3 to 0.62, so 500 ms must fall into
  // that span.
  expect(look(rig)).toContain('rotate(128 52 120)')
  run(1200)
  expect(look(rig)).toBe(rest)
  expect(vi.getTimerCount()).toBe(0)
  rig.go('nothing of the kind')
  expect(vi.getTimerCount()).toBe(0)
  rig.destroy()
})

test('stands still for those who want no motion', () => {
  const rig = makeRig(true)
  const rest = look(rig)
  rig.go('wave')
  expect(look(rig)).toContain('rotate(-113 152 128)')
  const onEnd = vi.fn()
  rig.seq('enter', onEnd)
  // A still figure has no end to wait for, so the callback must come within the call itself.
  expect(onEnd).toHaveBeenCalledOnce()
  rig.turn()
  rig.nudge({ hop: -9 })
  expect(look(rig)).toBe(rest)
  expect(vi.getTimerCount()).toBe(0)
  rig.destroy()
})

test('shares its gradients until the last figure has gone', () => {
  const first = makeRig()
  const second = makeRig()
  first.destroy()
  // The second call must not release the share of the other figure.
  first.destroy()
  expect(sharedDefs()).toBe(1)
  second.destroy()
  expect(sharedDefs()).toBe(0)
})

test.each([
  ['at its eyes', 150, 144, { x: 0, y: 0 }],
  ['far right', 900, 144, { x: 6, y: 0 }],
  ['far above', 150, -900, { x: 0, y: -5 }],
])('looks at a pointer that is %s', (_name, clientX, clientY, gaze) => {
  const rig = makeRig()
  // The gaze skips a figure without width or height, so it gets a box. Its eyes are then at x 150
  // and y 100 + 0.44 × 100 = 144. A pointer at 900 gives (900 - 150) / 50 × 7 = 105, which is cut
  // to 6.
  vi.spyOn(rig.drawing.root, 'getBoundingClientRect').mockReturnValue(new DOMRect(100, 100, 100, 100))
  const stop = trackGaze(rig)
  window.dispatchEvent(new PointerEvent('pointermove', { clientX, clientY }))
  updateMascotGaze()
  expect(rig.gaze).toEqual(gaze)
  stop()
  rig.destroy()
})

test('enters first, then takes the pose that is wanted by then', () => {
  const { rerender } = render(<Mascot entrance="enter" pose="present" />)
  act(() => run(1000))
  rerender(<Mascot entrance="enter" pose="wave" />)
  // After two seconds the entrance still runs, so the new pose must not show yet. It comes from
  // the callback at the end, which reads the latest props.
  act(() => run(1000))
  const drawing = () => screen.getByRole('img').innerHTML
  expect(drawing()).not.toContain('rotate(-113 152 128)')
  act(() => run(2500))
  expect(drawing()).toContain('rotate(-113 152 128)')
})

test('has another name in the pink look', async () => {
  // `findByText` waits for the change in real time, which a halted clock would never let pass.
  vi.useRealTimers()
  render(<Name />)
  expect(screen.getByText('Mr Zorbit')).toBeVisible()
  document.documentElement.dataset.theme = 'pink'
  expect(await screen.findByText('Miss Zorbit')).toBeVisible()
})

test('draws mouth and lids as their figures say', () => {
  const thin = { mw: 10, mCurve: 4, mThick: 0, mSkew: 1 }
  // A thickness of 0 is raised to 4.2, hence 126 + 4.2 = 130.2 for the lower curve.
  expect(mascotMouthPath(thin)).toBe('M92 123Q102 126 112 121Q102 130.2 92 123Z')
  expect(mascotEyeArcPath(82, 0)).toBe('M69 97Q82 97 95 97')
  expect(mascotEyeArcPath(82, 1)).toBe('M69 104Q82 81 95 104')
  expect([easeOutBack(1, 3), easeOutBack(0.5, 0)]).toEqual([1, 0.875])
})
