import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createSubrental } from '@/core/rental'
import type { GearEntry } from '@/data/calendar'
import { GearPanel } from './GearPanel'

it('says what a rental brings in its own currency, under its name where one of its items was pressed', () => {
  const { id: recordId } = createSubrental({
    name: 'Lamps for Nora',
    start_date: '2026-02-16',
    currency: 'CHF',
    subtotal: 600,
    tax_amount: 0,
    total_amount: 600,
  })
  const entry = {
    id: 'e',
    recordId,
    type: 'subrental',
    name: 'Softbox',
    first: 20_500,
    last: 20_502,
  } as GearEntry
  const { baseElement } = render(<GearPanel entry={entry} onClose={() => {}} />)
  expect(baseElement.textContent).toContain('Revenue600 CHF')
  expect(screen.getByRole('heading')).toHaveTextContent('Lamps for Nora')
})
