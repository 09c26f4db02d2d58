/*
 * Lists the overdue invoices, either those with a letter due or all of them, and opens details,
 * bulk writing and the form for external invoices from there. The rows of useOverdue get an id and
 * a stage name, and the due ones are filtered from them; useListPage then receives the list of the
 * chosen view. One state says whether the form is open and for which invoice, another what a file
 * already said of it. An invoice that was added is revealed in the list by its id.
 */
import { FilePlus2, SlidersHorizontal } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { useResolvedAccountingProfile } from '@/core/companies'
import { getExternal, useIsTakenOverLate, useOpenFees, useOverdue } from '@/core/dunning'
import { normalizeProfileFinancials } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { OpenFees } from '@/shared/components/dunning'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { useRestOfFile } from '@/shared/hooks/documents/useRestOfFile'
import { useToday } from '@/shared/hooks/ui/useToday'
import { searchTexts } from '@/shared/utils/searchUtils'
import { DunningDetail } from './DunningDetail'
import { DunningDueBadge } from './DunningDueBadge'
import { type DunningEntry, dunningColumnsOf } from './dunningColumns'
import { ExternalInvoiceDialog, type FoundInvoice } from './ExternalInvoiceDialog'
import { WriteLetters } from './WriteLetters'

/**
 * The list can be searched by number and customer name, the two that the search field mentions.
 */
const search = searchTexts(({ invoice }: DunningEntry) => [
  invoice.invoiceNumber,
  invoice.customerSnapshot?.name,
])

/** Whoever pays late, the latest first: first those for whom a letter is due. */
export default function DunningRoute() {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const today = useToday()
  const rows = useOverdue(today)
  const isTakenOverLate = useIsTakenOverLate(today)
  const { dunningStageNames: names } = normalizeProfileFinancials(useResolvedAccountingProfile()?.financials)
  // Rebuilt only when the rows or names change, as the due list below depends on it. A stage
  // without a name gets an empty text, which the column shows as a dash.
  const all = useMemo(
    () =>
      rows.map(
        (row): DunningEntry => ({
          ...row,
          id: row.invoice.id,
          currentStageName: names[row.currentStage] ?? '',
        }),
      ),
    [rows, names],
  )
  // Matters only for the wording of an empty list: while fees are open it says that nothing is
  // late, not that everybody has paid in time.
  const hasOpenFees = useOpenFees().length > 0
  const due = useMemo(() => all.filter(({ isDue }) => isDue), [all])
  const [showsAll, setShowsAll] = useState(false)
  // Null means that the form is closed, an empty text that it adds a new invoice, and an id that
  // it edits that one. Test against null, since the empty text is falsy too.
  const [edited, setEdited] = useState<string | null>(null)
  /** Of a file with several invoices, the one that comes next. */
  const [found, setFound] = useState<FoundInvoice | null>(null)
  // Keeps the further invoices of a file while a form is open and hands over the next one later.
  // Both states are set together because the dialog reads what was found only when it mounts.
  const keepOthers = useRestOfFile(edited !== null, (next: FoundInvoice) => {
    setFound(next)
    setEdited('')
  })
  const page = useListPage({
    entries: showsAll ? all : due,
    address: 'invoice',
    search,
    // Searches all overdue invoices, not just the view: an address may name one whose letter isn't
    // due yet, and showAll can then switch to the view that contains it.
    find: (id) => all.find((entry) => entry.id === id),
    showAll: () => setShowsAll(true),
  })
  const columns = useMemo(() => dunningColumnsOf(t, tPlural), [t, tPlural])
  const title = t('navigation.pages.dunning', 'Dunning')
  useTopLine({ title })
  const addExternal = {
    label: t('accounting.dunningWorklist.external.cta', 'Add external invoice'),
    icon: FilePlus2,
    onSelect: () => setEdited(''),
  }
  // The counts come from the full lists, so they stay the same whichever view is chosen.
  const parts = [
    { value: 'due', label: t('dunning.list.due', 'Letter due'), count: due.length },
    { value: 'all', label: t('dunning.list.all', 'All overdue'), count: all.length },
  ]
  const part = showsAll ? 'all' : 'due'
  const choose = (value: string) => setShowsAll(value === 'all')
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="dunning"
        page={page}
        title={title}
        subtitle={<DunningDueBadge t={t} count={due.length} />}
        columns={columns}
        nameOf={({ invoice }) => invoice.invoiceNumber || invoice.customerSnapshot?.name || title}
        overview={<OpenFees />}
        search={t('dunning.list.search', 'Number, customer')}
        views={{ value: part, onChange: choose, entries: parts }}
        actions={[
          { ...addExternal, isButton: true },
          {
            label: t('dunning.settings.title', 'Settings'),
            icon: SlidersHorizontal,
            onSelect: () => void navigate('/settings/accounting/dunning'),
          },
        ]}
        bulk={(selected) => <WriteLetters selected={selected} onDone={() => page.setSelecting(false)} />}
        detail={(entry) => (
          <DunningDetail entry={entry} onEdit={() => setEdited(entry.id)} onClose={page.close} />
        )}
        empty={
          !page.query && (
            <EmptyState
              illustration="list"
              title={
                all.length || isTakenOverLate
                  ? t('dunning.list.noneDue', 'No letter is due')
                  : hasOpenFees
                    ? t('dunning.list.noneLate', 'Nothing is late')
                    : t('dunning.list.none', 'Everybody has paid in time')
              }
              action={
                all.length
                  ? { label: t('dunning.list.showAll', 'Show all overdue'), onClick: () => setShowsAll(true) }
                  : { label: addExternal.label, onClick: addExternal.onSelect }
              }
            />
          )
        }
      >
        {edited !== null && (
          <ExternalInvoiceDialog
            external={getExternal(edited)}
            found={found}
            onOthers={keepOthers}
            onAdded={page.reveal}
            onClose={() => {
              // Both must be reset. If the found values stayed, the next new form would start with
              // the data of the last file.
              setEdited(null)
              setFound(null)
            }}
          />
        )}
      </ListPage>
    </>
  )
}
