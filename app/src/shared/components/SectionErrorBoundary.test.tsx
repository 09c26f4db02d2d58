/*
 * Renders sections whose children throw and checks what the boundary puts in their place. The
 * first test covers ordinary failures beside a healthy neighbour, the second a child that fails
 * offline and is drawn again on the window's online event.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SectionErrorBoundary } from './SectionErrorBoundary'

function Broken(): never {
  throw new Error('broken')
}

/**
 * Reads the network state at each render, so the same component throws at first and succeeds on a
 * later try.
 */
function Away() {
  if (!navigator.onLine) throw new TypeError('Failed to fetch dynamically imported module')
  return 'the costs'
}

test('a broken section says so, named or not, and its neighbours stay', () => {
  // React logs errors that a boundary catches, so the console is muted.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  render(
    <>
      <SectionErrorBoundary label="Costs">
        <Broken />
      </SectionErrorBoundary>
      <SectionErrorBoundary>
        <Broken />
      </SectionErrorBoundary>
      <p>Crew</p>
    </>,
  )
  const text = "couldn't be displayed. The rest of the page is still working."
  expect(screen.getAllByRole('status').map((element) => element.textContent)).toEqual([
    `Costs ${text}`,
    `this section ${text}`,
  ])
  expect(screen.getByText('Crew')).toBeInTheDocument()
})

test('a section that this device lacks opens by itself with the network', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  render(
    <SectionErrorBoundary label="Costs">
      <Away />
    </SectionErrorBoundary>,
  )
  expect(screen.getByRole('status')).toHaveTextContent('Costs is not on this device yet.')
  // The state has to change before the event: the new attempt reads it while rendering.
  onLine.mockReturnValue(true)
  act(() => void window.dispatchEvent(new Event('online')))
  expect(document.body).toHaveTextContent('the costs')
})
