import { groupBy } from '@common/groupBy'
import {
  FileSpreadsheet,
  HardDriveDownload,
  Landmark,
  Link2,
  RefreshCw,
  Scale,
  SlidersHorizontal,
} from 'lucide-react'
import { type DragEvent, startTransition, useCallback, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useCompanyScope } from '@/core/companies'
import { getLoaded, getRecord } from '@/core/records'
import {
  applyBankFilterParams,
  type BankFilter,
  type BankSort,
  defaultBankFilter,
  summarizeLines,
} from '@/data/banking'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton, SeoHead } from '@/shared/components'
import { OpenFees } from '@/shared/components/dunning'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { useToday } from '@/shared/hooks/ui/useToday'
import { ConnectDialog } from '../connect/ConnectDialog'
import { AccountDialog } from '../dialogs/AccountDialog'
import { FilterDialog, isQuickFilter } from '../dialogs/FilterDialog'
import { LineDialog } from '../dialogs/LineDialog'
import { ImportDialog } from '../import/ImportDialog'
import { LinePanel } from '../match/LinePanel'
import { BulkActions } from './BulkActions'
import { bankColumnsOf, RowsContext } from './columns'
import { downloadCsv, downloadDatev, exportReconciliationReport } from './downloads'
import { searchLines } from './searchLines'
import { useBalance } from './useBalance'
import { useBankBooks } from './useBankBooks'
import { useLateWork } from './useLateWork'
import { viewLines } from './viewLines'

type Asked =
  | { dialog: 'filter' | 'account' }
  /** The accounts of a connection that stands; none for a new one. */
  | { dialog: 'connect'; accounts: readonly BankAccount[] }
  | { dialog: 'import'; files: readonly File[] }
  | { dialog: 'line'; name: string }

const filterOf = (params: URLSearchParams): BankFilter => {
  const filter = { ...defaultBankFilter }
  applyBankFilterParams((key, value) => {
    filter[key] = value
  }, Object.fromEntries(params))
  return filter
}

/** Payments that wait for their document, and all others of each bank account. */
export default function BankingRoute() {
  const { t } = useTranslation()
  const [params] = useSearchParams()
  const [isImporting, setIsImporting] = useState(false)
  /** Thousands of new payments take a while to draw, and the dialog closes before. */
  const handleBusy = useCallback((isBusy: boolean) => {
    if (isBusy) setIsImporting(true)
    else startTransition(() => setIsImporting(false))
  }, [])
  const { scope } = useCompanyScope()
  const { accounts, lines, rows } = useBankBooks(isImporting)
  const [filter, setFilter] = useState(() => filterOf(params))
  const [sort, setSort] = useState<BankSort>({ field: 'bookingDate', dir: 'desc' })
  // The settings lead here where a bank wants to be asked anew.
  const [asked, setAsked] = useState<Asked | null>(() => {
    const credentialId = accounts.find(({ id }) => id === params.get('connect'))?.fintsCredentialId
    return credentialId
      ? {
          dialog: 'connect',
          accounts: accounts.filter(({ fintsCredentialId }) => fintsCredentialId === credentialId),
        }
      : null
  })
  const close = () => setAsked(null)
  const change = (changes: Partial<BankFilter>) => setFilter((before) => ({ ...before, ...changes }))
  useLateWork()
  const today = useToday()
  const { counts, sums } = summarizeLines(lines, today)
  const entries = useMemo(() => viewLines(lines, filter, sort, today), [lines, filter, sort, today])
  const groups = useCallback(
    (list: readonly BankTransaction[]) => {
      const parts = groupBy(list, ({ status }) => status)
      const isToMatch = [...parts.keys()].every((status) => status === 'suggested' || status === 'unmatched')
      if (!isToMatch || !list.length) return [{ id: 'all', entries: list }]
      const part = (id: BankTransaction['status'], title: string) => ({
        id,
        title,
        entries: parts.get(id) ?? [],
      })
      return [
        part('suggested', t('banking.status.suggested', 'Suggested')),
        part('unmatched', t('banking.status.unmatched', 'Unmatched')),
      ].filter(({ entries }) => entries.length)
    },
    [t],
  )
  const page = useListPage({
    entries,
    address: 'payment',
    search: searchLines,
    groups,
    selectsOnlyShown: true,
    find: (id) => {
      const line = getRecord(bankTransactions, id)
      const account = line && getRecord(bankAccounts, line.accountId)
      return !account || accounts.includes(account) ? line : undefined
    },
    showAll: () => setFilter({ ...defaultBankFilter, status: '' }),
  })
  const thisYear = today.slice(0, 4)
  const columns = useMemo(() => bankColumnsOf(t, thisYear), [t, thisYear])
  const { name, balance } = useBalance(accounts, sums, filter.accountId)
  const title = t('banking.title', 'Banking')
  // Phones cut off the end of a long line: that of the name, never the balance.
  useTopLine({ title, subtitle: [balance, name].filter(Boolean).join(', ') })
  const move = (from: string, by: 1 | -1) => {
    const place = page.shown.findIndex(({ id }) => id === from)
    const next = page.shown[place + by] ?? page.shown[place - by]
    if (next) page.open(next.id, { byKey: true, atOnce: true })
    else page.close()
  }
  const books = {
    shown: page.shown,
    lines,
    accounts,
    accountId: filter.accountId,
    linksOf: rows.linksOf,
    nameOf: ({ entityType, entityId }: BankTransactionLink) => rows.documentOf(entityType, entityId).name,
  }
  const part = (label: string, wanted: Partial<BankFilter>, count: number) => {
    const { status, quick } = { ...defaultBankFilter, status: '', ...wanted }
    return { value: `${status} ${quick}`, label, count }
  }
  const isFiltered =
    isQuickFilter(filter.quick) ||
    (['accountId', 'source', 'fromDate', 'toDate', 'amountMin', 'amountMax'] as const).some(
      (key) => filter[key],
    )
  const connections = [
    ...groupBy(
      accounts.filter(({ status, fintsCredentialId }) => status === 'active' && !!fintsCredentialId),
      ({ fintsCredentialId }) => fintsCredentialId,
    ).values(),
  ]
  const openImport = () => setAsked({ dialog: 'import', files: [] })
  const handleDrop = (event: DragEvent) => {
    const files = [...event.dataTransfer.files]
    if (!files.length) return
    event.preventDefault()
    setAsked({ dialog: 'import', files })
  }
  const importLabel = t('banking.import.title', 'Import bank statement')
  return (
    <RowsContext value={rows}>
      <SeoHead title={title} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: dropping is an extra; the button does the same */}
      <div
        className="contents"
        onDragOver={(event) => event.dataTransfer.types.includes('Files') && event.preventDefault()}
        onDrop={handleDrop}
      >
        <ListPage
          tour="banking"
          page={page}
          title={title}
          subtitle={[name, balance].filter(Boolean).join(', ')}
          columns={columns}
          sorting={{
            columnId: sort.field,
            direction: sort.dir,
            onToggle: (field) =>
              setSort({
                field: field as BankSort['field'],
                dir: sort.field === field && sort.dir === 'desc' ? 'asc' : 'desc',
              }),
          }}
          nameOf={({ counterparty }) => counterparty || title}
          overview={<OpenFees />}
          search={t('banking.search', 'Name or purpose')}
          views={{
            value: `${filter.status} ${filter.quick}`,
            onChange: (value) => {
              const [status, quick] = value.split(' ')
              change({ status, quick } as Partial<BankFilter>)
            },
            entries: [
              part(
                t('banking.part.toMatch', 'To match'),
                { status: defaultBankFilter.status },
                counts.suggested + counts.unmatched,
              ),
              part(t('banking.status.suggested', 'Suggested'), { quick: 'allSuggested' }, counts.suggested),
              part(t('banking.status.matched', 'Linked'), { status: 'matched' }, counts.matched),
              part(t('banking.status.ignored', 'Ignored'), { status: 'ignored' }, counts.ignored),
              part(t('invoices.filter.any', 'All'), {}, counts.total),
            ],
          }}
          order={
            <IconButton
              icon={SlidersHorizontal}
              label={t('invoices.filter.title', 'Filter')}
              pressed={isFiltered}
              onClick={() => setAsked({ dialog: 'filter' })}
            />
          }
          create={
            accounts.length
              ? {
                  label: t('banking.form.title', 'Add payment'),
                  onSelect: (name) => setAsked({ dialog: 'line', name }),
                }
              : {
                  label: t('banking.account.add', 'Add bank account'),
                  onSelect: () => setAsked({ dialog: 'account' }),
                }
          }
          actions={[
            { label: importLabel, icon: HardDriveDownload, isButton: true, onSelect: openImport },
            ...connections.map((connected) => ({
              label:
                connections.length > 1
                  ? t('banking.connect.fetchOf', 'Fetch from {name}', {
                      name: connected.map(({ displayName }) => displayName).join(', '),
                    })
                  : t('banking.connect.fetch', 'Fetch from bank'),
              icon: RefreshCw,
              onSelect: () => setAsked({ dialog: 'connect', accounts: connected }),
            })),
            {
              label: t('banking.connect.title', 'Connect bank'),
              icon: Link2,
              onSelect: () => setAsked({ dialog: 'connect', accounts: [] }),
            },
            accounts.length > 0 && {
              label: t('banking.account.add', 'Add bank account'),
              icon: Landmark,
              onSelect: () => setAsked({ dialog: 'account' }),
            },
            lines.length > 0 && {
              label: t('banking.export.csv', 'Export CSV'),
              icon: FileSpreadsheet,
              onSelect: () => void downloadCsv(books, t),
            },
            lines.length > 0 && {
              label: t('banking.export.datev', 'Export for DATEV'),
              icon: FileSpreadsheet,
              onSelect: () => void downloadDatev(books),
            },
            lines.length > 0 && {
              label: t('banking.export.report', 'Reconciliation report'),
              icon: Scale,
              onSelect: () =>
                void exportReconciliationReport({
                  accounts,
                  transactions: lines,
                  invoices: scope(getLoaded(invoices)),
                  periodFrom: filter.fromDate || undefined,
                  periodTo: filter.toDate || undefined,
                }),
            },
          ]}
          bulk={(selected) => <BulkActions selected={selected} onDone={() => page.setSelecting(false)} />}
          detail={(line) => (
            <LinePanel
              line={line}
              account={accounts.find(({ id }) => id === line.accountId)}
              onMove={(by) => move(line.id, by)}
              onClose={page.close}
            />
          )}
          empty={
            !page.query &&
            (lines.length ? (
              <EmptyState
                illustration="list"
                title={
                  counts.suggested + counts.unmatched
                    ? t('banking.empty.filtered', 'No payment fits these filters')
                    : t('banking.empty.allMatched', 'Every payment has its document')
                }
                action={{
                  label: t('banking.empty.showAll', 'Show all payments'),
                  onClick: () => setFilter({ ...defaultBankFilter, status: '' }),
                }}
              />
            ) : (
              <EmptyState
                illustration="list"
                title={t('banking.empty.title', 'No payments yet')}
                description={t(
                  'banking.empty.text',
                  'Drop last month’s bank statement here. Payments that name an invoice find it by themselves, the others get proposals.',
                )}
                action={{ label: importLabel, onClick: openImport }}
              />
            ))
          }
        >
          {asked?.dialog === 'import' && (
            <ImportDialog files={asked.files} onBusy={handleBusy} onClose={close} />
          )}
          {asked?.dialog === 'connect' && (
            <ConnectDialog connected={asked.accounts} onBusy={handleBusy} onClose={close} />
          )}
          {asked?.dialog === 'account' && <AccountDialog onClose={close} />}
          {asked?.dialog === 'line' && (
            <LineDialog
              accounts={accounts.filter(({ status }) => status === 'active')}
              name={asked.name}
              onCreated={page.reveal}
              onClose={close}
            />
          )}
          {asked?.dialog === 'filter' && (
            <FilterDialog
              {...{ filter, accounts, counts, count: entries.length }}
              onChange={change}
              onClear={() => setFilter(defaultBankFilter)}
              onClose={close}
            />
          )}
        </ListPage>
      </div>
    </RowsContext>
  )
}
