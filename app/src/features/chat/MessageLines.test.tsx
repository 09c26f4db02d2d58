import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { MessageLines } from './MessageLines'

it('says when a message was written that has waited for a network: its “tomorrow” is long over', () => {
  const message = { id: 'm', user_id: 'u', text: 'Tomorrow at seven', created_at: '2027-01-05T10:00:00Z' }
  render(
    <MessageLines
      label="Messages"
      messages={[{ ...message, minutes_before: 3 * 24 * 60 + 30 }]}
      uid="me"
      names={[]}
      nameOf={() => 'Jonas'}
      photoOf={() => null}
    />,
  )
  expect(screen.getByRole('listitem')).toHaveTextContent(/· written Sat 2 Jan, \d\d:30/)
})
