import { act, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addCompany, beginCompanies, getCompanies, patchProfile } from '@/core/companies'
import { useQuoteSettings } from '@/core/quotes'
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
  const settingsOf = (dayRate: number) => ({ preferences: { quoteSettings: { myRate: { dayRate } } } })
  patchProfile(settingsOf(380))
  await beginCompanies()
  const { defaultCompanyId } = getCompanies()
  const other = addCompany({ name: 'Nord Verleih', numbering: {} })
  patchProfile(settingsOf(650), other.id)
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
})
