import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { PointFields } from './PointFields'

function Place({ start }: { start: ShootLocation }) {
  const [location, setLocation] = useState(start)
  return (
    <>
      <PointFields
        location={location}
        onChange={(fields) => setLocation((before) => ({ ...before, ...fields }))}
      />
      <output>{`${location.coordinates} ${location.timezone}`}</output>
    </>
  )
}

it('lets the clocks follow a place that moves, and leaves a chosen zone while it stays', async () => {
  render(<Place start={{ id: 'slip', coordinates: '52.52, 13.405', timezone: 'Europe/Vienna' }} />)
  const field = screen.getByLabelText('Coordinates')
  const becomes = async (typed: string, text: string) => {
    await userEvent.clear(field)
    await userEvent.type(field, typed)
    await userEvent.tab()
    await waitFor(() => expect(screen.getByText(text)).toBeVisible())
  }
  await becomes('52.52,13.405', '52.52, 13.405 Europe/Vienna')
  await becomes('34.05, -118.24', '34.05, -118.24 America/Los_Angeles')
})
