import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createCostReader } from '@/data/accounting/overview'
import { addCompany, beginCompanies, chooseCompany, getCompanies, patchProfile, useVatStatusOf } from '.'

it('costs a project what each receipt costs its company, whichever books are open', async () => {
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const { id: small } = addCompany({ name: 'Vehling & Holm GbR', numbering: {} })
  patchProfile({ financials: { isKleinunternehmer: true } })
  const expenseCategories = [{ id: 'hire', code: '6835', ustvaKey: '66' }]
  const costs = () => {
    const { current: vatStatusOf } = renderHook(useVatStatusOf).result
    const costOf = createCostReader({ expenseCategories, vatStatusOf })
    const receipt = { id: '', categoryId: 'hire', amountEur: 119, taxAmountEur: 19, taxRate: 19 }
    return [own, small].map((companyId) => costOf({ ...receipt, companyId }))
  }
  expect(costs()).toEqual([100, 119])
  chooseCompany(own)
  expect(costs()).toEqual([100, 119])
})
