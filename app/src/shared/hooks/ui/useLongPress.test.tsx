/*
 * Plays a touch on a button that wires `take` to `contextmenu` as well as to the hold timer.
 * Whichever order the two come in, the action may run once, and a scroll has to prevent it.
 */
import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useLongPress } from './useLongPress'

afterEach(() => vi.useRealTimers())

function Row({ onSelect }: { onSelect: () => void }) {
  const { take, handlers } = useLongPress(onSelect)
  return (
    <button type="button" {...handlers} onContextMenu={() => take() && onSelect()}>
      Row
    </button>
  )
}

const at = (clientX: number) => ({ touches: [{ clientX, clientY: 0 }] })

it.each([
  ['without an event of the browser', [], 1],
  ['that the browser reports first', ['before'], 1],
  ['that the browser reports as well', ['after'], 1],
  ['unless the finger scrolls', ['scroll'], 0],
])('acts once on a long press %s', (_name, steps, count) => {
  vi.useFakeTimers()
  const handleSelect = vi.fn()
  render(<Row onSelect={handleSelect} />)
  const row = screen.getByRole('button')
  fireEvent.touchStart(row, at(0))
  if (steps.includes('before')) fireEvent.contextMenu(row)
  // 40 pixels is beyond the tolerance of 10, so the timer is cancelled.
  if (steps.includes('scroll')) fireEvent.touchMove(row, at(40))
  // Lets the hold time pass at once; after an earlier `contextmenu` no timer is left to run.
  vi.runAllTimers()
  if (steps.includes('after')) fireEvent.contextMenu(row)
  expect(handleSelect).toHaveBeenCalledTimes(count)
  // Built by hand, to read `defaultPrevented` from it afterwards.
  const end = createEvent.touchEnd(row)
  fireEvent(row, end)
  expect(end.defaultPrevented).toBe(count > 0) // no click follows
})
