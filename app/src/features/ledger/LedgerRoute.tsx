import { Lock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { EmptyState, PageHeader, SeoHead, YearSwitch } from '@/shared/components'
import { GermanRulesNotice } from '@/shared/components/GermanRulesNotice'
import { type ListViews, ViewChoice, ViewPills } from '@/shared/components/ListPage'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { AccountsView } from './accounts/AccountsView'
import { BooksState } from './BooksState'
import { ExportMenu } from './ExportMenu'
import { JournalView } from './journal/JournalView'
import { LockDialog } from './LockDialog'
import type { LedgerViewProps } from './ledgerView'
import { OpeningDialog } from './OpeningDialog'
import { StatementView } from './statement/StatementView'
import { useLedger } from './useLedger'
import { useStatementExport } from './useStatementExport'
import './LedgerRoute.css'

const views = ['reports', 'journal', 'accounts'] as const
type View = (typeof views)[number]

/** The double-entry books of a year: statements, journal and accounts. */
export default function LedgerRoute() {
  const { t } = useTranslation()
  const ledger = useLedger()
  const [named, setView] = useSearchParamsState('view')
  const view: View = views.find((one) => one === named) ?? 'reports'
  const year = <YearSwitch name={ledger.yearName} onBack={ledger.goBack} onNext={ledger.goOn} />
  const parts: ListViews<View> = {
    value: view,
    onChange: setView,
    entries: [
      { value: 'reports', label: t('ledger.statement', 'Statement') },
      { value: 'journal', label: t('ledger.journal', 'Journal') },
      { value: 'accounts', label: t('ledger.accounts', 'Accounts') },
    ],
  }
  const title = t('navigation.pages.ledger', 'Annual Statement')
  return (
    <>
      <SeoHead title={title} />
      {view === 'journal' ? (
        <JournalView {...{ ledger, parts, year, title }} />
      ) : view === 'accounts' ? (
        <AccountsView {...{ ledger, parts, year, title }} />
      ) : (
        <Statement {...{ ledger, parts, year, title }} />
      )}
    </>
  )
}

function Statement({ ledger, parts, year, title }: LedgerViewProps) {
  const { t } = useTranslation()
  const [asked, setAsked] = useState<'lock' | 'opening' | null>(null)
  const { model, yearName, isBegun } = ledger
  const save = useStatementExport(ledger)
  const isWide = useMediaQuery('(min-width: 1024px)')
  // On phones an open account is a page of its own.
  const isStep = !!useSearchParamsState('account')[0]
  const isLocked = !!model.fiscalYear.closedAt
  usePageExport({
    paper: {
      label: t('ledger.export.bilanz', 'Bilanz (PDF)'),
      isInMenu: true,
      make: (exportPdf) => save('bilanz', exportPdf),
    },
    next: isBegun
      ? isLocked
        ? null
        : {
            label: t('ledger.lock.action', 'Lock {year}', { year: yearName }),
            icon: Lock,
            run: () => setAsked('lock'),
          }
      : { label: t('ledger.opening.action', 'Begin the books'), run: () => setAsked('opening') },
  })
  return (
    <div className="ui-list-page ledger-page">
      <PageHeader title={title} year={year} actions={<ExportMenu onExport={save} />} />
      {(isWide || !isStep) && (
        <>
          <div className="ledger-tools">
            {!isWide && year}
            {isWide ? <ViewChoice views={parts} /> : <ViewPills views={parts} />}
          </div>
          <GermanRulesNotice>
            {t(
              'ledger.germanRules',
              'These statements follow German accounting law and its chart of accounts. Other rules may hold in the country of your business.',
            )}
          </GermanRulesNotice>
          <BooksState ledger={ledger} />
        </>
      )}
      {model.journal.length > 0 ? (
        <StatementView ledger={ledger} />
      ) : (
        <EmptyState
          isOfRecords
          illustration="list"
          title={t('ledger.empty', 'Nothing was booked in {year}', { year: yearName })}
          description={t(
            'ledger.emptyText',
            'Invoices, expenses and assets of the year stand here by themselves.',
          )}
        />
      )}
      {asked === 'lock' && <LockDialog ledger={ledger} onClose={() => setAsked(null)} />}
      {asked === 'opening' && <OpeningDialog ledger={ledger} onClose={() => setAsked(null)} />}
    </div>
  )
}
