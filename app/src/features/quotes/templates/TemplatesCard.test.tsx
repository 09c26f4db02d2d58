import { act, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addCompany, beginCompanies, getCompanies, patchProfile } from '@/core/companies'
import { createQuote, followCustomer, useQuoteSettings } from '@/core/quotes'
import { addRecord } from '@/core/records'
import { quoteTemplates } from '@/data/records/quoteTemplates'
import { toastStore } from '@/shared/services/showToast'
import { TemplatesCard, useQuoteTemplates } from './TemplatesCard'

it('brings a deleted template back with its lines', () => {
  addRecord(quoteTemplates, { name: 'Three days', contents: { lineItems: [{ id: 'a' }, { id: 'b' }] } })
  render(<TemplatesCard />)
  for (const name of ['Delete template', 'Delete?']) fireEvent.click(screen.getByRole('button', { name }))
  expect(screen.queryByText('Three days')).toBeNull()
  act(() => toastStore.getState()[0]?.action?.onClick())
  expect(screen.getByText('Three days')).toBeVisible()
  expect(screen.getByText('2 lines')).toBeVisible()
})

it('begins a quote with rates and templates of the company that writes it, whichever books are open', async () => {
  const settingsOf = (dayRate: number, validityDays: number) => ({
    preferences: { quoteSettings: { myRate: { dayRate }, validityDays } },
  })
  patchProfile({ ...settingsOf(380, 14), financials: { documentLanguage: 'en' } })
  await beginCompanies()
  const { defaultCompanyId } = getCompanies()
  const other = addCompany({ name: 'Nord Verleih', numbering: {} })
  patchProfile({ ...settingsOf(650, 0), financials: { documentLanguage: 'de' } }, other.id)
  addRecord(quoteTemplates, { name: 'A week', contents: {}, companyId: other.id })
  const offered = (companyId?: string) =>
    renderHook(() => [
      useQuoteSettings({ companyId }).myRate.dayRate,
      useQuoteTemplates({ companyId }).some(({ name }) => name === 'A week'),
    ]).result.current
  expect(getCompanies().activeCompanyId).toBe(other.id)
  expect([offered(), offered(defaultCompanyId), offered(other.id)]).toEqual([
    [380, false],
    [380, false],
    [650, true],
  ])
  const made = await createQuote(null)
  if (!('quote' in made)) throw new Error('No quote')
  expect([made.quote.companyId, made.quote.validUntil]).toEqual([other.id, made.quote.issueDate])
  const customer = { name: 'Studio Nord', customerLanguage: undefined }
  const before = { customerSnapshot: { ...customer, customerLanguage: 'de' as const } }
  expect(followCustomer(customer, { ...before, companyId: defaultCompanyId }).language).toBe('en')
})
