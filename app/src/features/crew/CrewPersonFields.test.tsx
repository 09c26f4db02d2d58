import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addContact } from '@/core/contacts'
import { CrewPersonFields } from './CrewPersonFields'

it('offers the roles of the contact before the usual ones', async () => {
  const { id } = addContact({ name: 'Nuri', roles: ['Underwater operator', '1st AC'] })
  const onChange = vi.fn()
  render(
    <CrewPersonFields
      projectId="p"
      member={{ id: 'n', name: 'Nuri', contactId: id }}
      isNew={false}
      onChange={onChange}
      onDone={() => {}}
    />,
  )
  await userEvent.click(screen.getByLabelText('Role'))
  const offered = screen.getAllByRole('option').map(({ textContent }) => textContent)
  expect(offered.slice(0, 3)).toEqual(['Underwater operator', '1st AC', 'Director of photography'])
  expect(offered.filter((role) => role === '1st AC')).toHaveLength(1)
})
