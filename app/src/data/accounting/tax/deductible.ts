import { roundMoney } from '@common/money'
import type { TaxEvent } from '../events'

/** What a cost takes from the profit, without its VAT. Of some, such as meals with customers, only a part does. */
export const deductibleOf = ({ net, category, isInvestment }: TaxEvent): number =>
  isInvestment ? 0 : roundMoney((net * (category?.deductibilityPct ?? 100)) / 100)
