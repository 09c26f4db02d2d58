/*
 * Checks that a tour's progress is kept from its second step on and dropped once the tour is done.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { getPreference } from '@/core/state'
import type { TourMemory } from '@/data/records/preference-sections/tours'
import { TourProvider, useTourState } from './TourProvider'

function Next() {
  const { isActive, nextStep } = useTourState()
  // Appears once the walkthrough has loaded, which is what findByRole waits for below.
  return isActive && <button type="button" onClick={nextStep} aria-label="Next" />
}

test('a tour is found where it was when its window closed, until it is done', async () => {
  const stay = () => {}
  render(
    <TourProvider
      tourId="backup-restore"
      readAddress={() => '/settings?section=backup'}
      onGo={stay}
      onEnd={stay}
    >
      <Next />
    </TourProvider>,
  )
  const keptSteps = () => getPreference<TourMemory>('tours', {}).tour_progress ?? {}
  const next = await screen.findByRole('button')
  // Nothing is kept on the first step, as there is no progress yet.
  expect(keptSteps()).toEqual({})
  fireEvent.click(next)
  // Progress is written in an effect after the click, hence the waiting.
  await waitFor(() => expect(keptSteps()).toEqual({ 'backup-restore': 'away' }))
  fireEvent.click(next)
  // 'away' is the last step here, so this click completes the tour.
  await waitFor(() => expect(keptSteps()).toEqual({}))
})
