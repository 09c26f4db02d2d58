import { periodName, readPeriod, type TaxPeriod } from '@/data/accounting/tax'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { useToday } from '@/shared/hooks/ui/useToday'

const all = ['euer', 'ustva', 'zm', 'datev'] as const
export type ReportKind = (typeof all)[number]

/** From more VAT than this in the last year, in euros, the tax office wants a return each month. */
const monthlyAbove = 9000

/** The latest month or quarter that is over. */
function latestPeriod(today: string, isMonthly: boolean): TaxPeriod {
  const [year = 0, month = 0] = today.split('-').map(Number)
  const length = isMonthly ? 1 : 3
  const index = Math.ceil(month / length) - 1
  const [inYear, number] = index ? [year, index] : [year - 1, 12 / length]
  return { year: inYear, [isMonthly ? 'month' : 'quarter']: number }
}

interface ReportOptions {
  isBilanz: boolean
  hasShares: boolean
  /** Up to this year there is an EÜR; null without any. */
  lastEuerYear: number | null
  vatLastYear: number | null
}

/** Which report is open, of which period, and which of its figures: the address says it, so that others can lead there. */
export function useReportPlace({ isBilanz, hasShares, lastEuerYear, vatLastYear }: ReportOptions) {
  const today = useToday()
  const thisYear = Number(today.slice(0, 4))
  const others = all.filter((kind) => kind !== 'euer')
  // After a change to the Bilanz it tells of former years alone, so it stands last.
  const former: ReportKind[] = lastEuerYear === null || hasShares ? [] : ['euer']
  const reports: readonly ReportKind[] = isBilanz ? [...others, ...former] : all
  const [named, setReport] = useSearchParamsState('report')
  const [period, setPeriod] = useSearchParamsState('period')
  const [row, setRow] = useSearchParamsState('row', '', { replace: false })
  const given = readPeriod(period)
  const report = reports.find((kind) => kind === named) ?? reports[0] ?? 'ustva'
  const lastYear = report === 'euer' ? Math.min(thisYear, lastEuerYear ?? thisYear) : thisYear
  const usualYear = today.slice(5) >= '12-01' ? thisYear : thisYear - 1
  return {
    report,
    reports,
    setReport: (kind: ReportKind) => {
      setReport(kind)
      setRow(null)
    },
    /** The report tells of a whole year, the others of a month or a quarter. */
    isOfYear: report === 'euer' || report === 'datev',
    /** The year of annual reports: the last one, until this one is nearly over. */
    year: Math.min(given?.year ?? usualYear, lastYear),
    /** The month or quarter of all other reports. */
    vatPeriod:
      given?.month || given?.quarter ? given : latestPeriod(today, (vatLastYear ?? 0) > monthlyAbove),
    setPeriod: (next: TaxPeriod) => setPeriod(periodName(next)),
    row,
    setRow,
    thisYear,
    /** The last one that this report can tell of. */
    lastYear,
    isBilanz,
  }
}

export type ReportPlace = ReturnType<typeof useReportPlace>
