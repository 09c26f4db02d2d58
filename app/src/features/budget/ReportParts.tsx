/*
 * Lets the user tick which parts of the budget go into the PDF, and hands the choice to the page
 * on submit. The ticks are local state, and nothing is exported before the form is submitted.
 */
import { useState } from 'react'
import type { BudgetReportPart } from '@/data/pdf/documents/budgetReport'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog } from '@/shared/components'

interface ReportPartsProps {
  isOpen: boolean
  onExport: (parts: readonly BudgetReportPart[]) => void
  onClose: () => void
}

/** Asks what of the budget is printed: clients read the plan, not what was spent of it. */
export function ReportParts({ isOpen, onExport, onClose }: ReportPartsProps) {
  const { t } = useTranslation()
  // Starts with the plan alone, without what was spent. The page keeps this component mounted
  // while the dialog is closed, so a choice lasts until the page goes away. Parts stand in the
  // order of ticking: clearing and ticking `lines` again gives totals, lines.
  const [chosen, setChosen] = useState<readonly BudgetReportPart[]>(['lines', 'totals'])
  const parts: { part: BudgetReportPart; label: string }[] = [
    { part: 'lines', label: t('billing.parts.lines', 'Each line') },
    { part: 'totals', label: t('billing.parts.totals', 'Totals') },
    { part: 'spent', label: t('billing.parts.spent', 'What was spent, and what is left') },
    { part: 'chart', label: t('billing.parts.chart', 'Chart of the plan') },
  ]
  // What was spent can't be printed alone; it needs at least one other part.
  const hasContent = chosen.some((part) => part !== 'spent')
  return (
    <Dialog
      isOpen={isOpen}
      title={t('billing.parts.title', 'Export parts of the budget')}
      onClose={onClose}
      onSubmit={() => {
        // The dialog closes right away, without waiting for the PDF.
        onExport(chosen)
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!hasContent}>
            {t('billing.parts.export', 'Export PDF')}
          </Button>
        </>
      }
    >
      <div className="grid justify-items-start gap-2">
        {parts.map(({ part, label }) => (
          <Checkbox
            key={part}
            checked={chosen.includes(part)}
            onChange={(isWanted) =>
              setChosen(isWanted ? [...chosen, part] : chosen.filter((other) => other !== part))
            }
          >
            {label}
          </Checkbox>
        ))}
      </div>
    </Dialog>
  )
}
