import { expect, it } from 'vitest'
import type { Contact } from '@/data/records/contacts'
import { peopleToOffer } from '.'

it('offers the crew first and each person once, with what either list knows of them', () => {
  const crew = [
    { id: '1', name: 'Ida Falk', role: 'DIT', email: 'Ida@falk.example' },
    { id: '2', name: 'Max Ohm' },
    { id: '3', name: 'Tom Reh', email: 'tom@one.example' },
    { id: '4', name: 'Nuri', contactId: 'nuri', phone: '7' },
    { id: '5', name: ' ' },
  ]
  const contacts: Contact[] = [
    { id: 'falk', name: 'I. Falk', emails: ['office@falk.example', 'ida@falk.example'], phone: '1' },
    { id: 'max', name: 'max ohm', email: 'max@ohm.example', company: 'Ohm Transport' },
    { id: 'tom', name: 'Tom Reh', email: 'tom@other.example' },
    { id: 'nuri', name: 'Nuri Aksoy', email: 'nuri@aksoy.example', phone: '8' },
  ]
  const offered = peopleToOffer(crew, contacts).map(({ name, email, phone, company }) =>
    [name, email, phone, company].filter(Boolean).join(', '),
  )
  expect(offered).toEqual([
    'Ida Falk, Ida@falk.example, 1',
    'Max Ohm, max@ohm.example, Ohm Transport',
    'Tom Reh, tom@one.example',
    'Nuri, nuri@aksoy.example, 7',
    'Tom Reh, tom@other.example',
  ])
})
