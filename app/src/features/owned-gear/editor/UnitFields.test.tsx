import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { UnitFields } from './UnitFields'

function Fields() {
  const [item, setItem] = useState<OwnedGearItem>({ id: 'b', quantity: 2 })
  const set = (change: object | ((values: object) => object)) =>
    setItem((values) => ({ ...values, ...(typeof change === 'function' ? change(values) : change) }))
  return <UnitFields item={item} set={set} field={null as never} />
}

it('offers units for pasted serial numbers that have none', () => {
  render(<Fields />)
  const serials = () =>
    screen.getAllByRole<HTMLInputElement>('textbox', { name: /Serial/ }).map(({ value }) => value)
  const clipboardData = { getData: () => 'B-1\nB-2\nB-3\nB-4' }
  fireEvent.paste(screen.getByRole('textbox', { name: 'Serial number of unit 1' }), { clipboardData })
  expect(serials()).toEqual(['B-1', 'B-2'])
  fireEvent.click(screen.getByRole('button', { name: 'Make it 4 units' }))
  expect(serials()).toEqual(['B-1', 'B-2', 'B-3', 'B-4'])
  expect(screen.queryByRole('note')).toBeNull()
})
