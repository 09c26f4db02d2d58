import { periodName, readPeriod, type TaxPeriod } from '@/data/accounting/tax'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { useToday } from '@/shared/hooks/ui/useToday'

const all = ['euer', 'ustva', 'zm', 'datev'] as const
export type ReportKind = (typeof all)[number]

/** Above it the tax office wants a VAT return each month. */
const monthlyAbove = 9000

/** The last one that is over. */
function latestPeriod(today: string, isMonthly: boolean): TaxPeriod {
  const [year = 0, month = 0] = today.split('-').map(Number)
  const length = isMonthly ? 1 : 3
  const index = Math.ceil(month / length) - 1
  const [inYear, number] = index ? [year, index] : [year - 1, 12 / length]
  return { year: inYear, [isMonthly ? 'month' : 'quarter']: number }
}

/** Which report is open, of which period, and which of its figures: the address says it, so that others can lead there. */
export function useReportPlace({ isBilanz, vatLastYear }: { isBilanz: boolean; vatLastYear: number | null }) {
  const today = useToday()
  const thisYear = Number(today.slice(0, 4))
  const reports = all.filter((kind) => kind !== 'euer' || !isBilanz)
  const [named, setReport] = useSearchParamsState('report')
  const [period, setPeriod] = useSearchParamsState('period')
  const [row, setRow] = useSearchParamsState('row', '', { replace: false })
  const given = readPeriod(period)
  const report = reports.find((kind) => kind === named) ?? reports[0] ?? 'ustva'
  return {
    report,
    reports,
    setReport: (kind: ReportKind) => {
      setReport(kind)
      setRow(null)
    },
    /** The report tells of a whole year, the others of a month or a quarter. */
    isOfYear: report === 'euer' || report === 'datev',
    /** Of reports about a whole year: the last one, until this one is nearly over. */
    year: given?.year ?? (today.slice(5) >= '12-01' ? thisYear : thisYear - 1),
    /** Of the others. */
    vatPeriod:
      given?.month || given?.quarter ? given : latestPeriod(today, (vatLastYear ?? 0) > monthlyAbove),
    setPeriod: (next: TaxPeriod) => setPeriod(periodName(next)),
    row,
    setRow,
    thisYear,
    isBilanz,
  }
}

export type ReportPlace = ReturnType<typeof useReportPlace>
