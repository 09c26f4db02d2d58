import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { addCompany, beginCompanies, getCompanies, patchProfile } from '../companies'
import { fieldsOfSeller } from '.'

const line = { id: 'line', quantity: 1, unitPrice: 100 }
const polder = { countryCode: 'NL', ustIdNr: 'NL123456789B01' }

it('taxes a draft as the company does that writes it from now on', async () => {
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const small = addCompany({ name: 'Vehling & Holm GbR', numbering: {} }).id
  patchProfile({ financials: { isKleinunternehmer: true } })
  const taxed: Invoice = {
    id: '',
    companyId: own,
    taxTreatment: 'standard',
    lineItems: [{ ...line, taxRate: 7 }],
  }
  expect(fieldsOfSeller(taxed, small)).toEqual({ companyId: small, taxTreatment: 'kleinunternehmer' })
  const untaxed: Invoice = {
    id: '',
    companyId: small,
    taxTreatment: 'kleinunternehmer',
    lineItems: [{ ...line, taxRate: 0 }],
  }
  expect(fieldsOfSeller(untaxed, own)).toEqual({
    companyId: own,
    taxTreatment: 'standard',
    lineItems: [{ ...line, taxRate: 19 }],
  })
  expect(fieldsOfSeller({ ...untaxed, customerSnapshot: polder }, own).taxTreatment).toBe('reverse_charge')
  // What somebody has chosen stays where both are taxed alike.
  const other = addCompany({ name: 'Nord Verleih', numbering: {} }).id
  expect(fieldsOfSeller(taxed, other)).toEqual({ companyId: other })
})

it('charges the VAT of the country of whoever writes a draft from now on', async () => {
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const vienna = addCompany({ name: 'Donau Verleih', numbering: {} }).id
  patchProfile({ preferences: { impressum: { countryCode: 'AT' } } })
  const customerSnapshot = { countryCode: 'DE', ustIdNr: 'DE123456789' }
  const rates = (invoice: Partial<Invoice>) => invoice.lineItems?.map(({ taxRate }) => taxRate)
  const lineItems = [19, 7].map((taxRate) => ({ ...line, id: `${taxRate}`, taxRate }))
  const draft: Invoice = { id: '', companyId: own, taxTreatment: 'standard', lineItems }
  const moved = fieldsOfSeller(draft, vienna)
  expect([moved.taxTreatment, rates(moved)]).toEqual(['standard', [20, 7]])
  expect(rates(fieldsOfSeller({ ...draft, ...moved }, own))).toEqual([19, 7])
  expect(fieldsOfSeller({ ...draft, customerSnapshot }, vienna).taxTreatment).toBe('reverse_charge')
})
