import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { TourHint } from './TourHint'

vi.mock('./TourHintButton', () =>
  Promise.reject(new TypeError('Failed to fetch dynamically imported module')),
)

it('leaves the page as it is where the code of the tour is not on the device', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  render(
    <main>
      The gear list
      <TourHint tour="gear-list" />
    </main>,
  )
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled())
  expect(screen.getByText('The gear list')).toBeTruthy()
})
