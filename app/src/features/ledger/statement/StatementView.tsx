/*
 * Turns the journal and chart of one year into the statements and account balances, and shows them
 * as up to three columns. The account and the entry that are open live in the address, not in
 * component state, so a link brings them back. A click in the statement sets the account, the
 * account selects its entries from the journal, and a click there sets the entry. Below 1280
 * pixels the same data is shown one step at a time.
 */
import { ChevronLeft } from 'lucide-react'
import { useMemo } from 'react'
import { buildBilanz, buildGuV, buildSuSa, computeAccountBalances } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { Button, ModalShell } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { EntryDetail } from '../EntryDetail'
import { newestFirst } from '../entries'
import type { Ledger } from '../useLedger'
import { AccountCard } from './AccountCard'
import { StatementCard } from './StatementCard'
import './StatementView.css'

/** Every figure opens to the right: statement, account, entry. Where there is no room for
 * three, each step is a page and the entry a sheet. */
export function StatementView({ ledger }: { ledger: Ledger }) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1280px)')
  const [named, setAccount] = useSearchParamsState('account', '', { replace: false })
  // Wide screens show the entry beside its account, so choosing one asks for replacement in the
  // history; on narrow ones it opens a sheet, which counts as a step of its own.
  const [entryId, setEntry] = useSearchParamsState('entry', '', { replace: isWide })
  const { journal, chart } = ledger.model
  const { bilanz, guv, susa, balances } = useMemo(
    () => ({
      bilanz: buildBilanz(journal, chart),
      guv: buildGuV(journal, chart),
      susa: buildSuSa(journal, chart),
      balances: computeAccountBalances(journal, chart),
    }),
    [journal, chart],
  )
  // Sorts by size without the sign, so -900 comes before 500. flatMap has made a new array, so the
  // sort leaves guv as it was. Without rows, largest is undefined.
  const [largest] = guv.lines
    .flatMap(({ rows }) => rows)
    .sort((one, other) => Math.abs(other.amount) - Math.abs(one.amount))
  // Only the wide layout preselects an account, since an empty middle column would stand there
  // otherwise. A narrow screen has to start with the statement.
  const first = isWide ? largest?.number : undefined
  // An account that is not named is an empty text, hence || and not ??. A number without a balance
  // finds nothing, and then no account card appears.
  const account = balances.find(({ number }) => number === (named || first))
  const entries = useMemo(
    () =>
      newestFirst(
        journal.filter(({ legs }) => legs.some(({ accountNumber }) => accountNumber === account?.number)),
      ),
    [journal, account?.number],
  )
  // The id counts only among the entries of the open account. After a change of account an id left
  // in the address matches nothing, so wide screens fall back to the newest entry and narrow ones
  // keep the sheet closed.
  const entry = entries.find(({ id }) => id === entryId) ?? (isWide ? entries[0] : undefined)
  const accountCard = account && (
    <AccountCard
      {...{ account, entries }}
      customerOf={ledger.customerOf}
      openId={entry?.id}
      onOpen={setEntry}
    />
  )
  if (!isWide && named && accountCard) {
    return (
      <div className="ledger-step">
        <Button icon={ChevronLeft} variant="quiet" onClick={() => setAccount(null)}>
          {t('ledger.back', 'Statement')}
        </Button>
        {accountCard}
        {entry && (
          <ModalShell isOpen place="bottom" label={entry.description} onClose={() => setEntry(null)}>
            <EntryDetail entry={entry} ledger={ledger} />
          </ModalShell>
        )}
      </div>
    )
  }
  return (
    <div className="ledger-columns">
      <StatementCard
        {...{ bilanz, guv, susa }}
        transitionPart={ledger.transitionPart}
        openAccount={account?.number}
        onOpen={setAccount}
      />
      {isWide && accountCard}
      {isWide && entry && (
        <aside className="ui-card" aria-label={entry.description}>
          <EntryDetail entry={entry} ledger={ledger} />
        </aside>
      )}
    </div>
  )
}
