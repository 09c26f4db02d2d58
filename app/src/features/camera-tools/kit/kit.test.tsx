/*
 * Checks the number fields through what somebody types and sees, and the tool setup on its way
 * from a link or this device to the screen and back. Small components hold the state: the fields
 * keep a number or null, and `Tool` prints its setup so that tests can read it from the page.
 * Setups pass from one mount to the next through what this device keeps, so the order of opening
 * and unmounting matters.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { MemoryRouter, useLocation } from 'react-router'
import { beforeEach, expect, it } from 'vitest'
import { decodeToolState, encodeToolState } from '@/shared/hooks/ui/useToolUrlSync'
import { LengthField, lastSetupOf, NumberField, numberOr, type ToolSetup, useToolSetup } from '.'
import { setUnits } from './useUnits'

// The last test expects the defaults, which show only while no setup of an earlier test is kept.
beforeEach(() => {
  localStorage.clear()
  setUnits('metric')
})

const seen: (number | null)[] = []
function Focal() {
  const [value, setValue] = useState<number | null>(50)
  seen.push(value)
  return <NumberField label="Focal length" unit="mm" min={4} max={2000} value={value} onChange={setValue} />
}

function Focus() {
  const [value, setValue] = useState<number | null>(2000)
  return <LengthField label="Focus" min={10} max={1e6} value={value} onChange={setValue} />
}

it('passes on numbers that can be used, and says what is wrong with others', async () => {
  render(<Focal />)
  const field = screen.getByRole('textbox', { name: 'Focal length' })
  // All rows go through one mounted field. "1,5" is read as 1.5, below the minimum of 4, so the
  // value becomes null; an empty field gives null too, but without a sentence.
  for (const [typed, value, problem] of [
    ['1,5', null, 'From 4 to 2000'],
    ['12,5', 12.5, null],
    ['12.5', 12.5, null],
    ['', null, null],
    ['1000000000', null, 'From 4 to 2000'],
    ['-5', null, 'This is not a number'],
    ['fifty', null, 'This is not a number'],
    ['85', 85, null],
  ] as const) {
    fireEvent.change(field, { target: { value: typed } })
    expect(seen.at(-1), typed).toBe(value)
    if (problem) expect(field).toHaveAccessibleDescription(problem)
    else expect(field).toBeValid()
  }
  // Starts from the 85 of the last row: Shift moves it ten steps to 95, the plain arrow one back
  // to 94.
  await userEvent.type(field, '{Shift>}{ArrowUp}{/Shift}{ArrowDown}')
  expect(field).toHaveValue('94')
})

it('keeps a length while the units change', async () => {
  render(<Focus />)
  const field = screen.getByRole('textbox', { name: 'Focus' })
  await userEvent.clear(field)
  await userEvent.type(field, "5'6")
  // Leaving the field drops the typed text, and the value is written in metres: 66 inches are
  // 1676.4 mm, shown as 1.676.
  await userEvent.tab()
  expect(field).toHaveValue('1.676')
  // The state still holds 1676.4 mm and not the rounded 1.676 m, so the feet come back whole.
  act(() => setUnits('imperial'))
  await waitFor(() => expect(field).toHaveValue('5′ 6″'))
})

const tool: ToolSetup<{ focal: number | null; name: string }> = {
  key: 'test',
  defaults: { focal: 50, name: '' },
  read: ({ focal, name }) => ({ focal: numberOr(50, focal, [1, 2000]), name: String(name ?? '') }),
}

function Tool() {
  const { setup, change, makeLink } = useToolSetup(tool)
  const { search } = useLocation()
  return (
    <>
      <output>{JSON.stringify(setup)}</output>
      <button type="button" onClick={() => change({ focal: 85 })}>
        85
      </button>
      <a href={makeLink() ?? ''}>{search}</a>
    </>
  )
}
const open = (setup?: string) =>
  render(
    <MemoryRouter initialEntries={[setup ? `/tool?setup=${setup}` : '/tool']}>
      <Tool />
    </MemoryRouter>,
  )

it('keeps the last setup of this device, and a link only once it was changed', async () => {
  const first = open(encodeToolState({ focal: 35, name: 'Müller' }))
  expect(screen.getByRole('status')).toHaveTextContent('{"focal":35,"name":"Müller"}')
  first.unmount()
  // Opening a link saves nothing; only `change` marks a setup as this device's own.
  expect(lastSetupOf(tool)).toBeUndefined()

  const second = open(encodeToolState({ focal: 'abc', name: 'Lens' }))
  expect(screen.getByRole('status')).toHaveTextContent('{"focal":50,"name":"Lens"}')
  await userEvent.click(screen.getByRole('button'))
  await waitFor(() => expect(screen.getByRole('link')).toHaveTextContent('setup='))
  // Unmounting saves at once what still waits for its timer.
  second.unmount()
  expect(lastSetupOf(tool)).toEqual({ focal: 85, name: 'Lens' })

  open()
  expect(screen.getByRole('status')).toHaveTextContent('{"focal":85,"name":"Lens"}')
})

it('starts as usual from a link that was cut off, and links an untouched tool as it is', () => {
  open('eyJmb2NhbCI6MzU')
  expect(screen.getByRole('status')).toHaveTextContent('{"focal":50,"name":""}')
  const link = new URL(screen.getByRole('link').getAttribute('href') ?? '', 'http://x')
  expect(decodeToolState(link.searchParams.get('setup'))).toEqual(tool.defaults)
})
