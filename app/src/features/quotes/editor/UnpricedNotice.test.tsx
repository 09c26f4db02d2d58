import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { UnpricedNotice } from './UnpricedNotice'

it.each([
  ['rental', 1],
  ['crewmember', 0], // The budget has no field for it.
])('leads to the budget for the prices of gear from %s', (type, links) => {
  const row = { id: 'i', name: 'HMI', quantity: 2, providerAssignments: [{ id: 'a', type }] }
  const { id } = createProject({ categories: [{ id: 'g', name: 'Light', items: [row] }] })
  render(<UnpricedNotice projectId={id} />, {
    wrapper: ({ children }) => (
      <MemoryRouter initialEntries={[{ pathname: '/', state: { unpriced: ['2× HMI'] } }]}>
        {children}
      </MemoryRouter>
    ),
  })
  expect(screen.getByText('2× HMI')).toBeTruthy()
  expect(screen.queryAllByRole('link', { name: 'Enter prices' })).toHaveLength(links)
})
