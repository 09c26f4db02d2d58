/*
 * Checks where TypeaheadInput puts its suggestions when the field or the visible part of the page
 * moves. The tests supply the layout themselves by replacing getBoundingClientRect, then read the
 * inline style of the listbox's parent.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { TypeaheadInput } from './TypeaheadInput'

const suggestions = [{ id: 'a', name: 'Levin Osterkamp' }]

it('keeps its suggestions at the field while the dialog around it slides in', () => {
  const box = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect')
  box.mockReturnValue(new DOMRect(0, 400, 300, 40))
  render(<TypeaheadInput value="" suggestions={suggestions} onChange={vi.fn()} onSelect={vi.fn()} />)
  act(() => screen.getByRole('combobox').focus())
  const panel = screen.getByRole('listbox').parentElement as HTMLElement
  // The field reaches from 400 to 440, and the panel begins 4 pixels below it.
  expect(panel.style.top).toBe('444px')

  box.mockReturnValue(new DOMRect(0, 200, 300, 40))
  // The property name is put on a plain event by hand. It bubbles from the body, so a listener on
  // the document or window hears it.
  const slid = Object.assign(new Event('transitionend', { bubbles: true }), { propertyName: 'translate' })
  act(() => void document.body.dispatchEvent(slid))
  expect(panel.style.top).toBe('244px')
})

it('keeps its suggestions at a field that moves while somebody types', () => {
  const box = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect')
  box.mockReturnValue(new DOMRect(0, 200, 300, 40))
  const field = (value: string) => (
    <TypeaheadInput value={value} suggestions={suggestions} onChange={vi.fn()} onSelect={vi.fn()} />
  )
  const { rerender } = render(field(''))
  act(() => screen.getByRole('combobox').focus())
  // No event tells of this move, and the number of suggestions stays the same: the new render
  // alone must lead to 130 + 40 + 4 = 174.
  box.mockReturnValue(new DOMRect(0, 130, 300, 40))
  rerender(field('L'))
  expect(screen.getByRole('listbox').parentElement?.style.top).toBe('174px')
})

it('keeps its suggestions in sight where the keyboard has pushed the page up', () => {
  const viewport = Object.assign(new EventTarget(), { height: 508, offsetTop: 0 })
  vi.stubGlobal('visualViewport', viewport)
  vi.stubGlobal('innerHeight', 844)
  const box = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect')
  box.mockReturnValue(new DOMRect(0, 672, 300, 42))
  const roomOf = (panel: HTMLElement) => Number.parseInt(panel.style.getPropertyValue('--available-height'))
  // The pretended height obeys the room that the component grants, up to 442 pixels, so a panel
  // with less room really gets shorter.
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(function (this: HTMLElement) {
    return Math.min(442, roomOf(this))
  })
  render(<TypeaheadInput value="" suggestions={suggestions} onChange={vi.fn()} onSelect={vi.fn()} />)
  act(() => screen.getByRole('combobox').focus())
  const panel = screen.getByRole('listbox').parentElement as HTMLElement

  vi.useFakeTimers()
  Object.assign(viewport, { offsetTop: 276 }).dispatchEvent(new Event('scroll'))
  act(() => void vi.advanceTimersToNextFrame())
  // The visible part now runs from 276 to 784. The panel has to fit between its top and the field
  // at 672, which leaves at most 396 pixels.
  expect(Number.parseInt(panel.style.top)).toBeGreaterThanOrEqual(276)
  expect(Number.parseInt(panel.style.top) + panel.offsetHeight).toBeLessThan(672)
})
