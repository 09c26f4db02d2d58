import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { StartReport } from './StartReport'

it.each([
  [false, 'No report yet'],
  [true, 'Reports come as a link'],
])('tells readers of a project that reports stand elsewhere (reader: %s)', (isReader, title) => {
  render(
    <ReadOnly value={isReader}>
      <StartReport today="2027-01-02" onStart={() => {}} />
    </ReadOnly>,
  )
  expect(screen.getByRole('heading').textContent).toBe(title)
})
