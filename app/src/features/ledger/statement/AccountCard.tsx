/*
 * Shows one account as a card: its balance on top, its entries as buttons and the sum at the foot.
 * The entries arrive filtered and sorted, and shareOf works out what each one adds to this
 * account. A click only reports the id through onOpen; which entry is marked as open comes back in
 * from outside as openId. Long lists are cut for display, while the count and the balance still
 * stand for all entries.
 */
import type { AccountBalance } from '@/data/accounting/ledger'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatSum } from '@/shared/utils/readAmount'
import { shareOf } from '../entries'
import { LedgerFigure } from '../LedgerFigure'
import type { Ledger } from '../useLedger'
import './AccountCard.css'

interface AccountCardProps {
  account: AccountBalance
  /** The entries of this account, the newest first. */
  entries: readonly JournalEntry[]
  customerOf: Ledger['customerOf']
  /**
   * Undefined marks no entry as open.
   */
  openId: string | undefined
  onOpen: (id: string) => void
}

// More would only make the page slow: the journal finds the others.
const mostShown = 200

/** Whom an entry is about, and what; else its text and its receipt. */
function EntryName({ entry, customer }: { entry: JournalEntry; customer: string }) {
  const { description, belegfeld1 } = entry
  // An empty customer moves the text up into the first line and the receipt into the second. If
  // there is no receipt either, the second line is left out.
  const [name, detail] = customer ? [customer, description] : [description, belegfeld1]
  return (
    <>
      <b className="clip">{name}</b>
      {detail && <small className="clip">{detail}</small>}
    </>
  )
}

/** An account with the entries of which its balance is made. */
export function AccountCard({ account, entries, customerOf, openId, onOpen }: AccountCardProps) {
  const { t, tPlural, locale } = useTranslation()
  // The normal balance goes to shareOf and sets the sign in the list. On an account that grows in
  // Haben, a Haben line of 100 shows as 100 and a Soll line of 30 as -30, so the figures add up in
  // the direction of the balance. With 250 entries, 200 are listed and the note appears, but the
  // foot still counts 250.
  const { number, name, saldo, normalBalance } = account
  return (
    <section className="ui-card ledger-account" aria-label={`${number} ${name}`}>
      <header>
        <p className="muted">
          {number} {name}
        </p>
        <LedgerFigure amount={saldo} />
      </header>
      <ul>
        {entries.slice(0, mostShown).map((entry) => (
          <li key={entry.id}>
            <button
              type="button"
              className={classNames('entry', entry.id === openId && 'is-open')}
              aria-current={entry.id === openId || undefined}
              onClick={() => onOpen(entry.id)}
            >
              <span className="day">
                {Number(entry.date.slice(8, 10))}.{Number(entry.date.slice(5, 7))}.
              </span>
              <span className="grow">
                <EntryName entry={entry} customer={customerOf(entry)} />
              </span>
              <span>{formatSum(shareOf(entry, number, normalBalance), locale)}</span>
            </button>
          </li>
        ))}
      </ul>
      {entries.length > mostShown && (
        <p className="muted more">
          {t('ledger.account.more', 'The latest {count}. The journal has all.', { count: mostShown })}
        </p>
      )}
      <p className="sum">
        <span className="grow">
          {tPlural('ledger.account.entries', entries.length, {
            one: '{count} entry',
            other: '{count} entries',
          })}
        </span>
        <b>{formatSum(saldo, locale)}</b>
      </p>
    </section>
  )
}
