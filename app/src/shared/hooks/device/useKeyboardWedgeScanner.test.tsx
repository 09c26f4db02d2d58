/*
 * Checks the scanner hook through a page with a single text field. The helper sends key presses a
 * chosen gap apart under a fake clock and ends with Enter; the tests then compare what the
 * callback got, what stands in the field and whether Enter was prevented.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useKeyboardWedgeScanner } from './useKeyboardWedgeScanner'

function Page({ onScan }: { onScan: (code: string, usCode: string) => void }) {
  useKeyboardWedgeScanner(onScan)
  return <input aria-label="Note" defaultValue="Left door" />
}

/** Answers whether Enter kept its own effect. */
function type(keys: [key: string, code: string, shiftKey?: boolean][], gap: number): boolean {
  let now = 1000
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now)
  const field = screen.getByLabelText('Note') as HTMLInputElement
  field.focus()
  for (const [key, code, shiftKey = false] of keys) {
    if (shiftKey) fireEvent.keyDown(field, { key: 'Shift' })
    fireEvent.keyDown(field, { key, code, shiftKey })
    // A simulated key press writes nothing by itself, so the character is put into the field here;
    // "Dead" is longer than one character and leaves no text.
    if (key.length === 1) fireEvent.input(field, { target: { value: field.value + key } })
    now += gap
  }
  const keeps = fireEvent.keyDown(field, { key: 'Enter' })
  clock.mockRestore()
  return keeps
}

const abc: [string, string][] = [
  ['A', 'KeyA'],
  ['B', 'KeyB'],
  ['C', 'KeyC'],
]

it('tells the burst of a scanner from typing, and leaves no trace of it in the field', () => {
  const onScan = vi.fn()
  render(<Page onScan={onScan} />)
  const field = screen.getByLabelText('Note') as HTMLInputElement
  expect(type(abc, 20)).toBe(false)
  expect(onScan.mock.lastCall?.[0]).toBe('ABC')
  expect(field.value).toBe('Left door')
  // At a gap of 80 each key drops what was gathered before it, so Enter finds no code and the
  // letters stay. Two keys at 20 are quick enough but fall short of the minimum of 3.
  expect(type(abc, 80)).toBe(true)
  expect(type(abc.slice(0, 2), 20)).toBe(true)
  expect(onScan).toHaveBeenCalledTimes(1)
  expect(field.value).toBe('Left doorABCAB')
})

it('reads a code of a scanner that takes a German keyboard for a US one', () => {
  const onScan = vi.fn()
  render(<Page onScan={onScan} />)
  // ":/-=" there, with a dead key for the last.
  const keys = [
    ['Ö', 'Semicolon', true],
    ['-', 'Slash'],
    ['ß', 'Minus'],
    ['Dead', 'Equal'],
    ['z', 'KeyY'],
  ] as const
  // The dead key adds nothing to the first text but "=" to the second, hence four characters
  // against five.
  type([...keys] as never, 10)
  expect(onScan).toHaveBeenCalledWith('Ö-ßz', ':/-=y')
})
