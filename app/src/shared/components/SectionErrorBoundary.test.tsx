import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SectionErrorBoundary } from './SectionErrorBoundary'

function Broken(): never {
  throw new Error('broken')
}

test('a broken section says so, named or not, and its neighbours stay', () => {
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
