import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { UnitFields } from './UnitFields'

function Fields() {
  const [item, setItem] = useState<OwnedGearItem>({ id: 'b', quantity: 2 })
  const set = (change: object | ((values: object) => object)) =>
    setItem((values) => ({ ...values, ...(typeof change === 'function' ? change(values) : change) }))
  return (
    <>
      <button type="button" onClick={() => set({ quantity: 3 })}>
        Three
      </button>
      <UnitFields item={item} set={set} field={null as never} />
    </>
  )
}

it.each([
  ['at once', false],
  ['after one was added by hand', true],
])('offers units for pasted serial numbers that have none: %s', (_, isAddedByHand) => {
  render(<Fields />)
  const serials = () =>
    screen.getAllByRole<HTMLInputElement>('textbox', { name: /Serial/ }).map(({ value }) => value)
  const clipboardData = { getData: () => 'B-1\nB-2\nB-3\nB-4' }
  fireEvent.paste(screen.getByRole('textbox', { name: 'Serial number of unit 1' }), { clipboardData })
  expect(serials()).toEqual(['B-1', 'B-2'])
  if (isAddedByHand) fireEvent.click(screen.getByRole('button', { name: 'Three' }))
  fireEvent.click(screen.getByRole('button', { name: 'Make it 4 units' }))
  expect(serials()).toEqual(['B-1', 'B-2', 'B-3', 'B-4'])
  expect(screen.queryByRole('note')).toBeNull()
})
