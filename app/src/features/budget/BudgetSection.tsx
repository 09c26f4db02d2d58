/*
 * Draws the budget tab of a project: the plan with its lines, the reconciliation with time sheets
 * and contracts, and the rate rules. The budget is computed once at the top and goes two ways:
 * straight into the live store, for the few places that follow each key, and through AfterFrame to
 * the memoized page. The page holds which view and which line are open; the details of a line
 * stand beside the plan on wide screens and in a dialog on phones.
 */
import { CalendarRange, FileDown, FileSpreadsheet } from 'lucide-react'
import { type ComponentProps, memo, useCallback, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useContracts } from '@/core/contracts'
import { exportBudgetCsv } from '@/data/budget'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { overtimeOfContract } from '@/data/contracts'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Segmented } from '@/shared/components'
import { AfterFrame } from '@/shared/components/AfterFrame'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { WhoChangesDates } from '@/shared/components/collab/WhoChangesDates'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { sayExported } from '@/shared/hooks/documents/exportFile'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { BudgetLeft, DashboardFigure, Overspent } from './BudgetSummary'
import { LiveBudget, useLiveBudget } from './LiveBudget'
import { LineDetails } from './lines/LineDetails'
import { Plan } from './lines/Plan'
import { RentalPeriod, rentalPeriodText } from './RentalPeriod'
import { ReportParts } from './ReportParts'
import { RateRules } from './rules/RateRules'
import { Reconcile } from './rules/Reconcile'
import { type Budget, useBudget } from './useBudget'
import { useReportExport } from './useReportExport'
import { useTemplateEntries } from './useTemplateEntries'

type View = 'budget' | 'reconcile' | 'rules'

/** What the project is planned to cost, what it has cost so far, and where each figure comes from. */
export default function BudgetSection({ projectId }: ProjectTabProps) {
  // Both ways start from this one value. Whatever reads `useLiveBudget` has to stay inside
  // LiveBudget, or it throws.
  const budget = useBudget(projectId)
  return (
    <LiveBudget budget={budget}>
      <AfterFrame value={budget}>{(settled) => <BudgetPage budget={settled} />}</AfterFrame>
    </LiveBudget>
  )
}

/** Follows the budget with every key: its fields hold no text of their own while somebody types. */
const LiveDetails = (props: Omit<ComponentProps<typeof LineDetails>, 'budget'>) => (
  <LineDetails budget={useLiveBudget()} {...props} />
)

/**
 * Thanks to `memo`, a new budget in the parent doesn't draw the page again until AfterFrame hands
 * down another value. Its own state and hooks still do.
 */
const BudgetPage = memo(function BudgetPage({ budget }: { budget: Budget }) {
  const { t, locale } = useTranslation()
  // The side cards belong to the plan and disappear in the other two views.
  const [view, setView] = useState<View>('budget')
  const { project, timesheets } = budget
  const { canViewAllContracts } = useProjectAccess(project.id)
  // Only contracts that can be compared stay: not an order, not rejected, and with overtime that
  // can be read from them. If none is left and there are no time sheets either, the Reconcile
  // segment isn't offered.
  const contracts = useContracts(project.id, canViewAllContracts).filter(
    (contract) =>
      !contract.formData.order && contract.status !== 'rejected' && overtimeOfContract(contract) !== null,
  )
  const isPhone = useMediaQuery('(max-width: 767px)')
  // The key of the line whose details are shown, or null. Keys that start with `custom_` are the
  // project's own lines; on wide screens only their details read the live budget, while on phones
  // the details of each line do.
  const [openKey, setOpenKey] = useState<string | null>(null)
  // The line that was just added, so that its details can tell it from one that is merely opened
  // again.
  const [newKey, setNewKey] = useState<string | null>(null)
  // The same function at all times, so that typing draws no other row.
  const open = useCallback((key: string, isNew = false) => {
    // Both are set together: opening another line without `isNew` clears the mark of the new one.
    // Closing may leave the mark, because it counts only while it equals the open key.
    setOpenKey(key)
    setNewKey(isNew ? key : null)
  }, [])
  const close = useCallback(() => setOpenKey(null), [])
  const report = useReportExport(budget)
  // The page's own export passes no parts, whereas the dialog for parts hands its choice to the
  // same `exportPdf`.
  usePageExport({
    paper: { label: t('billing.report', 'Export budget'), isDocked: true, make: () => report.exportPdf() },
  })
  const templates = useTemplateEntries(project)
  const [isPeriodOpen, setIsPeriodOpen] = useState(false)
  const [isChoosingParts, setIsChoosingParts] = useState(false)
  // One entry for two places: a quiet button beside the views on wide screens, an item of the menu
  // on phones. Both therefore show the same label and open the same dialog.
  const period = {
    label: rentalPeriodText(t, project),
    icon: CalendarRange,
    edits: true,
    onSelect: () => setIsPeriodOpen(true),
  }
  const exportCsv = async () => {
    // Takes the sections as the page shows them. An empty project name is passed as undefined.
    const result = await exportBudgetCsv({
      sections: budget.sections,
      projectName: project.name || undefined,
      locale,
    })
    // Success and failure are both reported to the user; with another result nothing is said.
    if (result === 'saved') sayExported()
    if (result === 'failed') {
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('billing.csvFailed', 'The CSV file was not saved. Try again.'),
      })
    }
  }
  return (
    <TabPage
      title={t('project.budget.title', 'Budget')}
      views={
        <>
          <Segmented
            label={t('billing.view.label', 'Show')}
            value={view}
            onChange={setView}
            segments={[
              { value: 'budget', label: t('billing.view.budget', 'Plan') },
              ...(timesheets.length || contracts.length
                ? [{ value: 'reconcile' as const, label: t('billing.view.reconcile', 'Reconcile') }]
                : []),
              { value: 'rules', label: t('billing.view.rules', 'Rate rules') },
            ]}
          />
          {!isPhone && (
            <Button data-edits variant="quiet" icon={period.icon} onClick={period.onSelect}>
              {period.label}
            </Button>
          )}
          <WhoChangesDates />
        </>
      }
      more={[
        isPhone && period,
        {
          label: t('billing.parts.open', 'Export parts…'),
          icon: FileDown,
          onSelect: () => setIsChoosingParts(true),
        },
        {
          label: t('billing.csv', 'Save as CSV'),
          icon: FileSpreadsheet,
          // The menu doesn't wait for the export, and `void` marks the promise as dropped on
          // purpose. The outcome is told by the messages in `exportCsv`.
          onSelect: () => void exportCsv(),
        },
        'line',
        ...templates.entries,
      ]}
      aside={
        view === 'budget' && (
          <>
            <BudgetLeft />
            {openKey && !isPhone && (
              <div className="ui-card">
                <CoEdited id={entityIds.budgetLine(openKey)} className="stack">
                  {openKey.startsWith('custom_') ? (
                    <LiveDetails
                      key={openKey}
                      lineKey={openKey}
                      isNew={openKey === newKey}
                      onRemoved={close}
                    />
                  ) : (
                    <LineDetails key={openKey} budget={budget} lineKey={openKey} onRemoved={close} />
                  )}
                </CoEdited>
              </div>
            )}
            <Overspent budget={budget} openKey={openKey} onOpen={open} />
            <DashboardFigure budget={budget} />
          </>
        )
      }
    >
      {view === 'budget' && <Plan budget={budget} openKey={openKey} isPhone={isPhone} onOpen={open} />}
      <Dialog
        isOpen={isPhone && openKey !== null}
        onClose={close}
        savesAtOnce
        title={budget.sections.flatMap(({ items }) => items).find(({ key }) => key === openKey)?.label ?? ''}
        actions={
          <Button variant="primary" onClick={close}>
            {t('common.done', 'Done')}
          </Button>
        }
      >
        {openKey && (
          <div className="budget-sheet">
            <CoEdited id={entityIds.budgetLine(openKey)} className="stack">
              <LiveDetails
                key={openKey}
                lineKey={openKey}
                isNew={openKey === newKey}
                isPhone
                onRemoved={close}
              />
            </CoEdited>
          </div>
        )}
      </Dialog>
      <RentalPeriod project={project} isOpen={isPeriodOpen} onClose={() => setIsPeriodOpen(false)} />
      <ReportParts
        isOpen={isChoosingParts}
        onExport={(parts) => void report.exportPdf(parts)}
        onClose={() => setIsChoosingParts(false)}
      />
      {templates.dialog}
      {view === 'reconcile' && <Reconcile project={project} timesheets={timesheets} contracts={contracts} />}
      {view === 'rules' && <RateRules project={project} />}
    </TabPage>
  )
})
