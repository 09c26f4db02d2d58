export { accountDefaultsForNumber, positions, type StatementPosition } from '@common/accounting/positions'
export {
  accounts,
  inputVatAccountOf,
  outputVatAccountOf,
  revenueAccountOf,
} from './chart/accounts'
export { type ChartAccount, skr04 } from './chart/skr04'
export {
  dayOf,
  expenseCosts,
  expensesWithoutVatRate,
  invoicePayments,
  isDraftIn,
  isInvestment,
  isWithin,
  type Payment,
  ratePartsOf,
  readCashEvents,
  readMoneyMoved,
  readVatEvents,
  type TaxBooks,
  type TaxEvent,
  ustvaKeyOf,
} from './events'
