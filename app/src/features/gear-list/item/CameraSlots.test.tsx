/*
 * Renders the camera choice for a row of one unit, ticks three cameras and unticks the middle one,
 * checking which boxes stay on. A small host holds the row in state, so each change is written by
 * withSlots and read back by slotsOf before the next click.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { slotsOf, withSlots } from '@/data/projects'
import type { GearItem } from '@/types'
import { CameraSlots } from './CameraSlots'

const cameras = ['A', 'B', 'C'].map((letter, index) => ({
  id: letter,
  letter,
  index,
  label: `${letter} Cam`,
  name: `${letter} Cam`,
}))

function Sensor() {
  const [item, setItem] = useState<GearItem>({ id: 'sensor', name: 'Distance sensor', quantity: 1 })
  return (
    <CameraSlots
      slots={slotsOf(item)}
      units={1}
      cameras={cameras}
      onChange={(slots) => setItem(withSlots(item, slots))}
    />
  )
}

it('gives a single unit to as many cameras as somebody ticks', async () => {
  const { click } = userEvent.setup()
  render(<Sensor />)
  // Looked up anew on every call, so both clicks and checks use the boxes of the latest render.
  const ticks = () => screen.getAllByRole<HTMLInputElement>('checkbox')
  for (const index of [0, 1, 2]) await click(ticks()[index] as HTMLElement)
  expect(ticks().map(({ checked }) => checked)).toEqual([true, true, true])
  await click(ticks()[1] as HTMLElement)
  expect(ticks().map(({ checked }) => checked)).toEqual([true, false, true])
})
