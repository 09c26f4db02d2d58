import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { TypeaheadInput } from './TypeaheadInput'

it('keeps its suggestions at the field while the dialog around it slides in', () => {
  const box = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect')
  box.mockReturnValue(new DOMRect(0, 400, 300, 40))
  const suggestions = [{ id: 'a', name: 'Levin Osterkamp' }]
  render(<TypeaheadInput value="" suggestions={suggestions} onChange={vi.fn()} onSelect={vi.fn()} />)
  act(() => screen.getByRole('combobox').focus())
  const panel = screen.getByRole('listbox').parentElement as HTMLElement
  expect(panel.style.top).toBe('444px')

  box.mockReturnValue(new DOMRect(0, 200, 300, 40))
  const slid = Object.assign(new Event('transitionend', { bubbles: true }), { propertyName: 'translate' })
  act(() => void document.body.dispatchEvent(slid))
  expect(panel.style.top).toBe('244px')
})
