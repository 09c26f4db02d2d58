/*
 * Sums up the state of a ledger: a status says whether the books balance, a popover lists bank
 * lines that are not booked, and notices follow for trouble with the beginning, for doubled
 * payments and for records that failed. The figures come from the ledger passed in; the only state
 * held here is the bank line being booked. Pressing the button of a line sets it, which mounts the
 * entry dialog, and creating the entry or closing the dialog clears it again.
 */
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { setLineStatus } from '@/core/banking'
import type { UnbookedLine } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice, Popover, Status } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { DoubledBeginning } from './DoubledBeginning'
import { DoubledPayments } from './DoubledPayments'
import { EntryDialog } from './journal/EntryDialog'
import { OutdatedOpening } from './OutdatedOpening'
import type { Ledger } from './useLedger'
import './BooksState.css'

interface BooksStateProps {
  ledger: Ledger
}

/**
 * Caps both the bank lines in the popover and the failed records in the notice, while their
 * headings count all. With 8 failed records the title says 8 and the text names 5.
 */
const mostNamed = 5

/** Whether the books are right, and what is not in them. */
export function BooksState({ ledger }: BooksStateProps) {
  const { t, tPlural, locale } = useTranslation()
  // The two facts about the beginning lead to different notices. Without a beginning the reader is
  // asked for one; OutdatedOpening is mounted only if something was said, in the very year that is
  // shown, and that year is not closed.
  const { model, unbooked, isBegun, beginning } = ledger
  const { failed, consistency } = model
  // Null means that no dialog is open. The dialog is rendered beside the popover, not inside it,
  // so it does not hang on the popover staying open. A line can be picked only while the fiscal
  // year is open, since the list is left out for a closed one.
  const [booked, setBooked] = useState<UnbookedLine | null>(null)
  return (
    <>
      <div className="ledger-state">
        {consistency.isConsistent ? (
          <Status level="full" compact={false}>
            {t('ledger.isConsistent', 'Bücher stimmen')}
          </Status>
        ) : (
          <Status level="triangle" compact={false}>
            {t(
              'ledger.isInconsistent',
              'Aktiva and Passiva differ by {amount} €. Check the opening balance.',
              {
                amount: formatSum(consistency.difference, locale),
              },
            )}
          </Status>
        )}
        {unbooked.count > 0 && (
          <Popover
            label={t('ledger.notBooked', 'Not booked')}
            trigger={
              <button type="button" className="unbooked">
                <TriangleAlert />
                {tPlural(
                  'ledger.unbooked',
                  unbooked.count,
                  {
                    one: '{count} bank line, {sum} €, is not booked',
                    other: '{count} bank lines, {sum} €, are not booked',
                  },
                  { sum: formatSum(unbooked.sum, locale) },
                )}
              </button>
            }
          >
            <p className="ledger-hint">
              {t(
                'ledger.unbookedText',
                'Payments are booked with the invoice or receipt that they settle: choose it in Banking. Book your own money and transfers here.',
              )}
            </p>
            {!model.fiscalYear.closedAt && (
              <ul className="ledger-unbooked">
                {unbooked.lines.slice(0, mostNamed).map((each) => (
                  <li key={each.line.id}>
                    <span className="clip grow">
                      {[
                        formatDate(each.line.bookingDate),
                        each.line.counterparty || each.line.purposeText,
                      ].join(' ')}
                    </span>
                    {formatSum(Math.sign(each.line.amount) * each.rest, locale)}
                    <Button size="sm" onClick={() => setBooked(each)}>
                      {t('ledger.bookLine', 'Book')}
                    </Button>
                  </li>
                ))}
              </ul>
            )}
            <ButtonLink size="sm" to="/accounting/banking">
              {t('ledger.toBanking', 'Open Banking')}
            </ButtonLink>
          </Popover>
        )}
      </div>
      {booked && (
        <EntryDialog
          ledger={ledger}
          unbooked={booked}
          onCreated={() => {
            // The rest carries no sign, so it is held against the amount without its own. For a
            // line of -80 with a rest of 80 the status becomes 'ignored'; with a rest of 30 it
            // stays as it is, because another part of the line is accounted for elsewhere. The
            // list above gives the rest its sign back and would show -30.
            const { line, rest } = booked
            // The entry covers the whole bank line: nothing is left of it to be matched.
            if (rest === Math.abs(line.amount))
              setLineStatus([line], 'ignored', t('ledger.entry.new', 'New entry'))
            // Runs in both cases, so the dialog also goes away when only part of the line was
            // left.
            setBooked(null)
          }}
          onClose={() => setBooked(null)}
        />
      )}
      <DoubledBeginning ledger={ledger} />
      {!isBegun && (
        <Notice tone="warning" title={t('ledger.notBegun', 'What did the company have at the beginning?')}>
          {t(
            'ledger.notBegunText',
            'Until you say so, bank, assets and debts of earlier years are missing here.',
          )}
        </Notice>
      )}
      {beginning?.said && beginning.year.id === model.fiscalYear.id && !beginning.year.closedAt && (
        <OutdatedOpening ledger={ledger} said={beginning.said} year={beginning.year} />
      )}
      <DoubledPayments ledger={ledger} />
      {failed.length > 0 && (
        <Notice
          tone="warning"
          title={tPlural('ledger.failed', failed.length, {
            one: '{count} record could not be booked',
            other: '{count} records could not be booked',
          })}
        >
          {failed
            .slice(0, mostNamed)
            .map(({ name, reason }) => `${name}: ${reason}`)
            .join(' · ')}
        </Notice>
      )}
    </>
  )
}
