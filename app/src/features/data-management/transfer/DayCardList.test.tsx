/*
 * Checks that the list calls a busy copy running while its last update is recent, 5 seconds old,
 * and shows the time of the last news once that is 180 seconds ago.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Offload } from '@/data/records/offloads'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { DayCardList } from './DayCardList'

it.each([
  [5, /^Copying$/],
  [180, /^Last news: /],
])('says of a copy that another device told of %i seconds ago: %s', (seconds, expected) => {
  // Reckoned back from the present, because the age of the update decides the wording.
  const updatedAt = new Date(Date.now() - seconds * 1000).toISOString()
  const card = { id: 'one', kind: 'camera', cameraLetter: 'A', cardLabel: 'A001' } as DayCard
  const entry = {
    card,
    standing: 'busy' as const,
    offload: { id: 'copy', updatedAt } as Offload,
    drives: new Map(),
    copyCount: 0,
  }
  const day = { shootDayNumber: 1 } as ShootingDay
  // The empty map means no copy runs on this device, so the text must come from the stored
  // offload.
  render(<DayCardList day={day} cards={[entry]} currentId="" copies={new Map()} onOpen={() => {}} />)
  expect(screen.getByText(expected)).toBeDefined()
})
