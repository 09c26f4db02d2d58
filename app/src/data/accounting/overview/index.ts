export { type BankFlows, bankFlowsForRange, currentMonthBankFlows } from './bankFlows'
export { createCostReader } from './costOfProject'
export { buildIncomeExpenseChart } from './incomeExpenseChart'
export {
  classifyKleinunternehmerRevenue,
  computeOpenReceivables,
  incomeLimitOn,
  KLEINUNTERNEHMER_LIMIT,
} from './limits'
export {
  isWholeYear,
  type OverviewPeriod,
  type OverviewPreset,
  overviewPresets,
  previousPeriod,
  resolveOverviewPeriod,
} from './period'
export {
  billedElsewhere,
  buildProjectProfitability,
  type ProfitFigures,
  type ProfitRow,
  type ProfitSources,
} from './projectProfitability'
export {
  buildBwaStatement,
  buildCategoryBreakdown,
  buildOverviewSummary,
  type CostGroup,
  incomeByMonth,
  yearlyIncome,
} from './summary'
