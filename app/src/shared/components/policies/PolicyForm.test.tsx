/*
 * Checks through the real form and the app state that a change to the note leaves the cover of a
 * policy as it was.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { InsurancePolicy } from '@/data/insurance'
import { PolicyForm } from './PolicyForm'

it('keeps what a policy covers when only its note changes, also where the library estimates the item', async () => {
  const policy = { id: 'p', provider: 'Deich', policy_number: '7', coverage_amount: 2900 } as InsurancePolicy
  // The estimate equals the cover here, so the last check is what tells whether an estimate was
  // taken for a typed value.
  const insured = { id: 'm', name: 'Monitor', valueEach: 2900, isEstimated: true }
  replaceAppState({ ...getAppState(), ownedGear: [{ id: 'm', insurance_policies: [policy] }] })
  render(
    <MemoryRouter>
      <PolicyForm entries={[insured]} policy={policy} onClose={() => {}} />
    </MemoryRouter>,
  )
  fireEvent.change(screen.getByRole('textbox', { name: 'Notes' }), { target: { value: 'Not in cars' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  const saved = () => getAppState().ownedGear?.[0]?.insurance_policies?.[0]
  // Waits, as the state may change only some time after the click.
  await waitFor(() => expect(saved()).toMatchObject({ notes: 'Not in cars', coverage_amount: 2900 }))
  // Nobody typed a value, so none may be written into the item.
  expect(getAppState().ownedGear?.[0]?.replacement_value).toBeUndefined()
})
