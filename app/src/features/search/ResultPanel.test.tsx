import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import type { SearchHit, SearchSurroundings } from '@/core/search'
import { ResultPanel } from './ResultPanel'

it('writes the day of a result as its row does', () => {
  const surroundings = { t: (_: string, text: string) => text } as unknown as SearchSurroundings
  const result = { id: 'r', name: 'Murmel', to: '/', date: '2026-11-28T08:00:00.000Z', client: 'Studio 54' }
  const kind = { title: () => 'Sub-Rentals', toResult: () => result }
  render(
    <ResultPanel hit={{ kind, entry: {} } as unknown as SearchHit} {...{ surroundings }} onOpen={() => {}} />,
    {
      wrapper: MemoryRouter,
    },
  )
  expect(screen.getAllByRole('definition').map(({ textContent }) => textContent)).toEqual([
    'Studio 54',
    '28.11.2026',
  ])
})
