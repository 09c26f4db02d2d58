import { X } from 'lucide-react'
import { useMemo, useState } from 'react'
import { deleteAccount, toggleAccount } from '@/core/ledger'
import { offerUndo } from '@/core/records'
import { computeAccountBalances } from '@/data/accounting/ledger'
import type { LedgerAccount } from '@/data/records/chartOfAccounts'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { Button, IconButton, ToggleSwitch } from '@/shared/components'
import { DetailHead, type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { formatSum } from '@/shared/utils/readAmount'
import { searchTexts } from '@/shared/utils/searchUtils'
import { newestFirst } from '../entries'
import type { LedgerViewProps } from '../ledgerView'
import { AccountCard } from '../statement/AccountCard'
import { AccountDialog } from './AccountDialog'
import { positionName } from './positionName'

const search = searchTexts(({ number, name }: LedgerAccount) => [number, name])

/** The chart of accounts with their balances. */
export function AccountsView({ ledger, parts, year, title }: LedgerViewProps) {
  const { t, locale } = useTranslation()
  const [draft, setDraft] = useState<string | null>(null)
  const { model, sources, companyId } = ledger
  const { journal, chart } = model
  const balances = useMemo(
    () => new Map(computeAccountBalances(journal, chart).map((balance) => [balance.number, balance])),
    [journal, chart],
  )
  const entries = useMemo(() => chart.toSorted((one, other) => (one.number < other.number ? -1 : 1)), [chart])
  const page = useListPage({ entries, address: 'account', search })
  const columns = useMemo(
    (): readonly ListColumn<LedgerAccount>[] => [
      {
        id: 'number',
        label: t('ledger.column.account', 'Account'),
        width: 70,
        onPhone: 'detail',
        cell: ({ number }) => number,
      },
      { id: 'name', label: t('ledger.column.name', 'Name'), onPhone: 'name', cell: ({ name }) => name },
      {
        id: 'position',
        label: t('ledger.column.position', 'Stands in'),
        width: 240,
        from: 780,
        cell: ({ position }) => positionName(position),
      },
      {
        id: 'active',
        width: 80,
        from: 560,
        cell: ({ active }) => !active && <span className="muted">{t('ledger.account.off', 'off')}</span>,
      },
      {
        id: 'saldo',
        label: t('ledger.column.saldo', 'Balance €'),
        width: 110,
        isNumber: true,
        onPhone: 'end',
        cell: ({ number }) => {
          const balance = balances.get(number)
          return balance && formatSum(balance.saldo, locale)
        },
      },
    ],
    [t, locale, balances],
  )
  return (
    <ListPage
      page={page}
      title={title}
      views={parts}
      year={year}
      columns={columns}
      nameOf={({ number, name }) => `${number} ${name}`}
      search={t('ledger.account.search', 'Search number, name')}
      create={{ label: t('ledger.account.new', 'New account'), onSelect: setDraft }}
      detail={(account) => {
        const balance = balances.get(account.number)
        const isBookedOn = ({ legs }: JournalEntry) =>
          legs.some(({ accountNumber }) => accountNumber === account.number)
        return (
          <>
            <DetailHead onClose={page.close}>
              <h2 className="grow">
                {account.number} {account.name}
              </h2>
              <IconButton icon={X} variant="quiet" label={t('ui.close', 'Close')} onClick={page.close} />
            </DetailHead>
            <div className="ui-detail-body">
              <section>
                <ToggleSwitch
                  label={t('ledger.account.isOffered', 'Offered for new entries')}
                  checked={account.active}
                  onChange={() => toggleAccount(account, companyId)}
                />
              </section>
              {balance && (
                <AccountCard
                  account={balance}
                  customerOf={ledger.customerOf}
                  entries={newestFirst(journal.filter(isBookedOn))}
                  openId={undefined}
                  onOpen={ledger.openEntry}
                />
              )}
            </div>
            {/* An account that was ever booked on can't be deleted. */}
            {![...sources.journalEntries, ...journal].some(isBookedOn) && (
              <div className="ui-detail-foot">
                <Button
                  variant="danger"
                  onClick={() => {
                    page.close()
                    offerUndo(
                      t('ledger.account.deleted', 'Account {number} deleted', { number: account.number }),
                      deleteAccount(account, companyId),
                    )
                  }}
                >
                  {t('ledger.account.delete', 'Delete account')}
                </Button>
              </div>
            )}
          </>
        )
      }}
    >
      {draft !== null && (
        <AccountDialog ledger={ledger} name={draft} onCreated={page.reveal} onClose={() => setDraft(null)} />
      )}
    </ListPage>
  )
}
