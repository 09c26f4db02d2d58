import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { Link, MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { rowIdOf, useWantedDocument } from './useWantedDocument'

function Documents() {
  const [isFiltered, setIsFiltered] = useState(true)
  useWantedDocument(() => setIsFiltered(false))
  return (
    <>
      <Link to="?focus=document:permit">Result</Link>
      {!isFiltered && (
        <button type="button" id={rowIdOf('permit')}>
          Permit
        </button>
      )}
    </>
  )
}

it('leads to a document that a filter hides', () => {
  render(<Documents />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByText('Result'))
  expect(document.activeElement).toBe(screen.getByText('Permit'))
})
