import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addRecord, loadRecords, useRecord } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { QuoteTerms } from './QuoteTerms'
import { type QuoteModel, useQuoteModel } from './useQuoteModel'

const latest: { model?: QuoteModel } = {}

function Terms({ quote }: { quote: Quote }) {
  const model = useQuoteModel(useRecord(customerQuotes, quote.id) ?? quote)
  latest.model = model
  return <QuoteTerms model={model} />
}

it('puts on what others supply what was agreed with the customer, unless the quote says otherwise', async () => {
  await Promise.all([loadRecords(contacts), loadRecords(customerQuotes)])
  addRecord(contacts, { id: 'film', name: 'Fjordlys', defaultMarkupPercent: 15 })
  addRecord(contacts, { id: 'other', name: 'Halligkind' })
  const crane = { id: 'crane', description: 'Crane', quantity: 1, unitPrice: 100, rawCost: 100 }
  render(<Terms quote={addRecord(customerQuotes, { id: 'q', status: 'draft', lineItems: [crane] })} />)
  const price = () => latest.model?.quote.lineItems?.[0]?.unitPrice
  const markup = await screen.findByLabelText('Markup')
  act(() => latest.model?.chooseCustomer('film'))
  expect(price()).toBe(115)
  await userEvent.type(markup, '20{Tab}')
  expect(price()).toBe(120)
  await userEvent.clear(markup)
  await userEvent.tab()
  expect(price()).toBe(115)
  act(() => latest.model?.chooseCustomer('other'))
  expect(price()).toBe(100)
})

it('ends the service with the days of the gear, not with its count, until somebody chooses the last one', async () => {
  await loadRecords(customerQuotes)
  render(<Terms quote={addRecord(customerQuotes, { id: 'days', status: 'draft', lineItems: [] })} />)
  const read = () => latest.model?.quote
  const setGear = (units: number, days: number) => {
    const gear = { id: 'g', unit: 'day', units, days, quantity: units * days, unitPrice: 90 }
    act(() => latest.model?.editLines(() => [{ ...gear, sourceRef: { kind: 'ownedGear', id: 'camera' } }]))
  }
  act(() => latest.model?.set({ leistungsdatumStart: '2026-12-28' }))
  setGear(2, 3)
  expect(read()).toMatchObject({ leistungsdatumEnd: '2026-12-30', lineItems: [{ quantity: 6 }] })
  act(() => latest.model?.set({ leistungsdatumEnd: '2026-12-29' }))
  setGear(2, 4)
  expect(read()?.leistungsdatumEnd).toBe('2026-12-29')
})
