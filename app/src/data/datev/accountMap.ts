import { accounts, revenueAccountOf } from '@/data/accounting'
import type { DatevConfig } from '@/data/companies'
import { resolveIntraCommunityKind } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

export interface AccountMap {
  debitorCollective: string
  creditorCollective: string
  revenue19: string
  revenue7: string
  revenue0: string
  /** The account of all that is sold abroad; without it the chart has one for each case. */
  revenueReverseCharge: string | null
  kasse: string
  /** The account of cash purchases without a category. */
  expenseDefault: string
  fixedAssets: string
  vorsteuerKey19: string
  vorsteuerKey7: string
}

const defaults: AccountMap = {
  debitorCollective: '10000',
  creditorCollective: '70000',
  revenue19: revenueAccountOf({ rate: 19 }),
  revenue7: revenueAccountOf({ rate: 7 }),
  revenue0: revenueAccountOf({ rate: 0 }),
  revenueReverseCharge: null,
  kasse: accounts.cash,
  expenseDefault: accounts.otherExpenses,
  fixedAssets: accounts.fixedAssets,
  vorsteuerKey19: '9',
  vorsteuerKey7: '8',
}

export const accountMapOf = (config: DatevConfig = {}): AccountMap => ({
  ...defaults,
  ...(config.accountMap && typeof config.accountMap === 'object' ? config.accountMap : {}),
})

/** Rates that have no account of their own stand with untaxed revenue. */
export const revenueAt = (rate: number, map: AccountMap): string => {
  if (rate === 19) return map.revenue19
  if (rate === 7) return map.revenue7
  return map.revenue0
}

export function revenueAbroad(invoice: Invoice, map: AccountMap): string {
  const treatment = invoice.taxTreatment
  const account = revenueAccountOf({ rate: 0, treatment, supply: resolveIntraCommunityKind(invoice) })
  return treatment === 'kleinunternehmer' ? account : (map.revenueReverseCharge ?? account)
}

/** Accounts that reckon their VAT themselves: a key beside them would book it twice. */
const automatic = new Set([
  '4120',
  '4125',
  '4300',
  '4310',
  '4315',
  '4336',
  '4338',
  '4400',
  '4449',
  '4845',
  '6885',
  '5300',
  '5400',
  '5923',
  '5925',
])
export const isAutomatic = (account: string): boolean => automatic.has(account)
