import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { GearStep } from './GearStep'
import type { SubrentalValues } from './subrentalValues'

const shown = vi.fn<(values: SubrentalValues) => void>()

function Form({ initial = { items: [] } }: { initial?: SubrentalValues }) {
  const [values, setValues] = useState(initial)
  shown(values)
  return (
    <GearStep
      values={values}
      onEdit={(edit) => setValues((now) => ({ ...now, ...edit(now) }))}
      discount={0}
      error={null}
      onDone={() => {}}
    />
  )
}

const renderForm = (initial?: SubrentalValues) =>
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [], catalogLoading: false } as unknown as DevicesSlice}>
      <Form initial={initial} />
    </appContexts.devices>,
  )

it('rents out what is in a set, at its price, when somebody types its name', async () => {
  const lenses = ['Velden 35', 'Velden 50'].map((label) =>
    addRecord(ownedGear, { label, list_price_per_day: 60 }),
  )
  addRecord(gearSets, {
    name: 'S primes',
    pricing_mode: 'fixed',
    set_price_per_day: 100,
    items: lenses.map(({ id }) => ({ id, owned_gear_id: id, quantity: 1 })),
  })
  renderForm()
  await userEvent.type(screen.getByRole('combobox', { name: /^Add gear/ }), 's primes{Enter}')
  expect(shown.mock.lastCall?.[0].items).toMatchObject(lenses.map(({ id }) => ({ gear_id: id, price: 50 })))
})

it('charges for all units of a line that are out, though somebody has typed fewer', () => {
  const line = { id: 'a', name: 'Skerra 7', quantity: 4, price: 20 }
  const signed = { coveredItems: [line], coveredQuantities: { a: 4 }, finalizedAt: '2027-01-02T08:00:00Z' }
  renderForm({ status: 'active', items: [{ ...line, quantity: 1 }], deliveryNote: signed })
  expect(screen.getByText('Stays at 4 until all are back')).toBeVisible()
  expect(screen.getByText('80.00')).toBeVisible()
})
