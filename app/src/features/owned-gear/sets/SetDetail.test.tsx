/*
 * Renders a set of three members in the detail panel and compares the text of its list items. A
 * deleted and a lost item must stay listed, each with its own note.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { SetDetail } from './SetDetail'

it('says which things of a set were sold or lost since, as its price leaves them out', () => {
  const gear = [
    { id: 'legs', __title: 'Brink 100' },
    { id: 'lens', __title: 'Velden 50', deleted_at: '2027-01-02' },
    { id: 'monitor', __title: 'Skerra 7', status: 'lost' },
  ] as ListedGear[]
  const items = gear.map(({ id }) => ({ id, owned_gear_id: id, quantity: 1 }))
  // The panel links to its items, and a `Link` needs a router around it.
  render(
    <SetDetail
      set={{ id: 'set', name: 'Night kit', items }}
      gear={new Map(gear.map((item) => [item.id, item]))}
      onEdit={() => {}}
      onDelete={() => {}}
      onClose={() => {}}
    />,
    { wrapper: MemoryRouter },
  )
  // Number, title and note sit in separate elements, and `textContent` joins title and note
  // without a space.
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    '1× Brink 100',
    '1× Velden 50No longer in the register',
    '1× Skerra 7Lost',
  ])
})
