import type { TaxTreatment } from '@/data/records/invoices'

/** Accounts that postings use by themselves. */
export const accounts = {
  receivables: '1200',
  payables: '3300',
  bank: '1800',
  cash: '1600',
  cashInTransit: '1460',
  privateWithdrawals: '2100',
  privateDeposits: '2180',
  discountsGranted: '4730',
  discountsReceived: '5730',
  otherIncome: '4830',
  otherExpenses: '6300',
  fixedAssets: '0650',
  depreciation: '6220',
  depreciationOfSmallAssets: '6260',
  assetSalesWithGain: '4845',
  assetsSoldWithGain: '4855',
  assetSalesWithLoss: '6885',
  assetsSoldWithLoss: '6895',
  bankFees: '6855',
  capital: '2900',
  legalReserve: '2930',
  retainedEarnings: '2970',
  lossCarriedForward: '2978',
  prepaidExpenses: '1900',
  deferredIncome: '3900',
  openingBalances: '9000',
  otherDebts: '3500',
  vatPayments: '3820',
  reverseChargeVat: '3837',
  reverseChargeInputVat: '1407',
} as const

/** Where a company stands with its owners. A GmbH or UG has no private accounts: each of them owes the other. */
export const ownersAccountsOf = (hasShares = false) =>
  hasShares
    ? { deposits: accounts.otherDebts, withdrawals: accounts.otherDebts }
    : { deposits: accounts.privateDeposits, withdrawals: accounts.privateWithdrawals }

interface Sale {
  rate: number
  treatment?: TaxTreatment | undefined
  /** What was sold abroad. */
  supply?: 'goods' | 'services' | null | undefined
  isSmallBusiness?: boolean | undefined
}

/** Where the net of a sale is booked. A rate that has no account of its own stands with untaxed revenue. */
export function revenueAccountOf({ rate, treatment = 'standard', supply, isSmallBusiness }: Sale): string {
  if (isSmallBusiness || treatment === 'kleinunternehmer') return '4185'
  if (treatment === 'reverse_charge') return supply === 'goods' ? '4125' : '4336'
  if (treatment === 'outside_eu') return supply === 'goods' ? '4120' : '4338'
  if (rate === 19) return '4400'
  if (rate === 7) return '4300'
  return '4200'
}

/** "3800" and "1400" take the rates that Germany doesn't have any more. */
export const outputVatAccountOf = (rate: number): string => {
  if (rate === 19) return '3806'
  if (rate === 7) return '3801'
  return '3800'
}
export const inputVatAccountOf = (rate: number): string => {
  if (rate === 19) return '1406'
  if (rate === 7) return '1401'
  return '1400'
}
