import type { BudgetReportPart } from '@/data/pdf/documents/budgetReport'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { toIsoDay } from '@/shared/utils/dates'
import type { Budget } from './useBudget'

/** "Summer Shoot" becomes "summer-shoot". */
const fileStem = (name: string): string => name.trim().replace(/\s+/g, '-').toLowerCase() || 'budget-report'

/** Prints the plan with what was spent; a second press while it runs does nothing. */
export function useReportExport({ project, sections, totals, currency }: Budget) {
  const { t } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  const isExporting = progress !== null
  return {
    isExporting,
    /** With the usual parts, unless others are chosen. */
    exportPdf: async (parts?: readonly BudgetReportPart[]) => {
      if (isExporting) return
      const { budgetTotal, actualTotal, netResult } = totals
      await exportPdf(
        'budgetReport',
        {
          project: project.name,
          client: project.client,
          currency,
          sections: sections.map(({ title, items }) => ({
            title,
            items: items
              .filter(({ budget, actual }) => budget || actual)
              .map(({ label, budget, actual }) => ({ label, budget, actual })),
          })),
          totals: { budgetTotal, actualTotal, netResult },
          ...(parts && { parts }),
        },
        `${fileStem(project.name)}-budget-${toIsoDay()}`,
        { isBranded: true, failed: t('billing.reportFailed', 'The budget report was not made. Try again.') },
      )
    },
  }
}
