import type { ReportPlace } from './useReportPlace'
import type { OpenBooks } from './useTaxBooks'

export interface ReportProps {
  open: OpenBooks
  place: ReportPlace
}
